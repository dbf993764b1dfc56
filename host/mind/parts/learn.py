"""Learns from the marked sentences what `network.ts` reads. `npm run learn` calls it, with the sentences as JSON."""

import json
import random
import struct
import sys
from collections import Counter

import torch
import torch.distributed
import torch.multiprocessing
from torch import nn
from torch.nn.functional import binary_cross_entropy_with_logits, pad

ROUNDS = 15
FIRST = 2  # rounds with the rough sentences among the others
AT_ONCE = 16  # sentences, in each worker
SIZE = 192
STEPS = [1, 2, 4, 0, 8, 1, 0]  # how far each layer looks; 0 is everywhere
HEADS = 6
FAR = 20


class Near(nn.Module):
    """Looks at the words so many steps before and after each."""

    def __init__(self, step):
        super().__init__()
        self.step = step
        self.norm = nn.LayerNorm(SIZE)
        self.look = nn.Linear(3 * SIZE, SIZE)
        self.tell = nn.Linear(SIZE, SIZE)
        self.drop = nn.Dropout(0.15)

    def forward(self, states, there):
        here = self.norm(states) * there
        wide = pad(here, (0, 0, self.step, self.step))
        around = torch.cat([wide[:, : here.shape[1]], here, wide[:, 2 * self.step :]], -1)
        return states + self.drop(self.tell(torch.relu(self.look(around))))


class Everywhere(nn.Module):
    """Looks at all words of a text, at each as much as it matters."""

    def __init__(self):
        super().__init__()
        self.norm = nn.LayerNorm(SIZE)
        self.look = nn.Linear(SIZE, 3 * SIZE)
        self.tell = nn.Linear(SIZE, SIZE)
        self.apart = nn.Parameter(torch.zeros(HEADS, 2 * FAR + 1))
        self.drop = nn.Dropout(0.15)

    def forward(self, states, there):
        count, length, _ = states.shape
        looks = self.look(self.norm(states)).view(count, length, 3, HEADS, SIZE // HEADS)
        seeks, shows, holds = looks.permute(2, 0, 3, 1, 4)
        at = torch.arange(length)
        apart = self.apart[:, (at - at.unsqueeze(1)).clamp(-FAR, FAR) + FAR]
        matters = seeks @ shows.transpose(2, 3) * (SIZE // HEADS) ** -0.5 + apart
        matters = matters.masked_fill(there.view(count, 1, 1, length) == 0, -1e9).softmax(-1)
        return states + self.drop(self.tell((matters @ holds).transpose(1, 2).reshape(states.shape)))


class Network(nn.Module):
    def __init__(self, known, labels):
        super().__init__()
        self.drop = nn.Dropout(0.25)
        self.words = nn.Embedding(known + 2, 96, padding_idx=0)
        self.first = nn.Linear(96, SIZE)
        self.layers = nn.ModuleList(Near(step) if step else Everywhere() for step in STEPS)
        self.norm = nn.LayerNorm(SIZE)
        states = {file: 2 * len(names) + 1 for file, names in labels.items()}
        self.labels = nn.ModuleDict({file: nn.Linear(SIZE, count) for file, count in states.items()})
        self.follows = nn.ParameterDict({file: nn.Parameter(torch.zeros(count, count)) for file, count in states.items()})
        self.earlier, self.later = nn.Linear(2 * SIZE, 64), nn.Linear(2 * SIZE, 64)
        self.earlier_label = nn.ModuleDict({file: nn.Embedding(len(names), 64) for file, names in labels.items()})
        self.later_label = nn.ModuleDict({file: nn.Embedding(len(names), 64) for file, names in labels.items()})
        self.apart = nn.Embedding(12, 64)
        self.together = nn.Linear(64, 1)

    def encode(self, texts):
        there = (texts > 0).unsqueeze(-1).float()
        states = self.first(self.drop(self.words(texts)))
        for layer in self.layers:
            states = layer(states, there)
        return self.drop(self.norm(states))

    def label_loss(self, file, states, answers, there):
        """How unlikely the right labels are, among all that could follow each other."""
        scores, follows = self.labels[file](states), self.follows[file]
        right = (scores.gather(2, answers.unsqueeze(2)).squeeze(2) * there).sum(1)
        right = right + (follows[answers[:, :-1], answers[:, 1:]] * there[:, 1:]).sum(1)
        every = scores[:, 0]
        for at in range(1, scores.shape[1]):
            onwards = torch.logsumexp(every.unsqueeze(2) + follows, 1) + scores[:, at]
            every = torch.where(there[:, at].unsqueeze(1) > 0, onwards, every)
        return (torch.logsumexp(every, 1) - right).mean()

    def pair_loss(self, file, states, parts, earlier, later, apart, answers):
        """How unlikely it is that just those parts belong together which do."""
        text, first, last, label = parts.T
        ends = torch.cat([states[text, first], states[text, last]], -1)
        one = (self.earlier(ends) + self.earlier_label[file](label))[earlier]
        other = (self.later(ends) + self.later_label[file](label))[later]
        scores = self.together(torch.relu(one + other + self.apart(apart))).squeeze(-1)
        return binary_cross_entropy_with_logits(scores, answers, reduction="sum") / len(states)


class Teacher:
    """Sentences by file: each has its words, and its parts as [label, first word, last word, digits]."""

    def __init__(self, sentences):
        self.sentences = sentences
        count = Counter(word for all in sentences.values() for words, _ in all for word in words)
        self.words = [word for word, many in count.items() if many > 1]
        self.numbers = {word: number + 2 for number, word in enumerate(self.words)}
        self.labels = {file: sorted({part[0] for _, parts in all for part in parts}) for file, all in sentences.items()}
        self.pieces = {file: {} for file in sentences}
        for file, all in sentences.items():
            for words, parts in all:
                for label, first, last, _ in parts:
                    if last > first:
                        self.pieces[file].setdefault(label, []).append(words[first : last + 1])

    def vary(self, file, sentence):
        """The same with other things in it, with another sentence after it, or without any comma."""
        words, parts = sentence[0], [part[:] for part in sentence[1]]
        if random.random() < 0.5:
            for part in parts:
                _, first, last, _ = part
                if last > first and random.random() < 0.5:
                    other = random.choice(self.pieces[file][part[0]])
                    words = words[:first] + other + words[last + 1 :]
                    longer = len(other) - (last - first + 1)
                    for each in parts:
                        if each[1] > last:
                            each[1] += longer
                            each[2] += longer
                    part[2] += longer
        if random.random() < 0.3 and file != "pet" and len(words) < 30:
            more, others = random.choice(self.sentences[file])
            if len(more) < 30:
                from_here = len(words) + 1
                # Digits go on where the first sentence ended.
                count = max([int(digit) for part in parts for digit in part[3]], default=0)
                parts += [
                    [label, first + from_here, last + from_here, "".join(chr(ord(digit) + count) for digit in digits)]
                    for label, first, last, digits in others
                ]
                words = words + [random.choice("，， 。")] + more
        if random.random() < 0.15:
            held = {at for _, first, last, _ in parts for at in range(first, last + 1)}
            kept = [at for at, word in enumerate(words) if at in held or word not in "，。；！、 "]
            moved = {at: index for index, at in enumerate(kept)}
            words = [words[at] for at in kept]
            parts = [[label, moved[first], moved[last], digits] for label, first, last, digits in parts]
        return words, parts

    def lesson(self, file, sentences):
        sentences = [self.vary(file, sentence) for sentence in sentences]
        labels = {label: number for number, label in enumerate(self.labels[file])}
        texts = torch.zeros(len(sentences), max(len(words) for words, _ in sentences), dtype=torch.long)
        answers = torch.zeros_like(texts)
        rows, earlier, later, apart, together = [], [], [], [], []
        for text, (words, parts) in enumerate(sentences):
            texts[text, : len(words)] = torch.tensor([self.numbers.get(word, 1) for word in words])
            from_here = len(rows)
            for index, (label, first, last, digits) in enumerate(parts):
                rows.append([text, first, last, labels[label]])
                answers[text, first : last + 1] = 2 * labels[label] + 2
                answers[text, first] = 2 * labels[label] + 1
                for before in range(index):
                    earlier.append(from_here + before)
                    later.append(from_here + index)
                    apart.append(min(index - before, 11))
                    together.append(float(bool(set(parts[before][3]) & set(digits))))
        there = (texts > 0).float()
        # Some words are unknown, as they will be.
        texts[(torch.rand(texts.shape) < 0.05) & (texts > 0)] = 1
        pairs = [torch.tensor(each) for each in (rows, earlier, later, apart, together)] if together else None
        return texts, answers, there, pairs


def lessons_of(sentences, size):
    return [(file, at) for file, all in sentences.items() for at in range(0, len(all), size)]


def shuffle(sentences, order, size):
    for all in sentences.values():
        order.shuffle(all)
        # Sentences of a length are quicker together.
        for at in range(0, len(all), 16 * size):
            all[at : at + 16 * size] = sorted(all[at : at + 16 * size], key=lambda sentence: len(sentence[0]))


def learn(worker, workers, exact, rough, path):
    torch.set_num_threads(1)
    torch.distributed.init_process_group("gloo", init_method="tcp://127.0.0.1:29511", rank=worker, world_size=workers)
    both = {file: all + rough.get(file, []) for file, all in exact.items()}
    teacher = Teacher(both)
    torch.manual_seed(1)
    network = Network(len(teacher.words), teacher.labels)
    torch.manual_seed(worker + 2)
    random.seed(worker + 2)
    parameters = list(network.parameters())
    size = AT_ONCE * workers
    steps = FIRST * len(lessons_of(both, size)) + (ROUNDS - FIRST) * len(lessons_of(exact, size))
    optimizer = torch.optim.AdamW(parameters, weight_decay=0.01)
    pace = torch.optim.lr_scheduler.OneCycleLR(optimizer, 2e-3, total_steps=steps + 1)
    for round in range(ROUNDS):
        # All workers take the same order, and each its share.
        order = random.Random(round)
        teacher.sentences = sentences = both if round < FIRST else exact
        shuffle(sentences, order, size)
        lessons = lessons_of(sentences, size)
        order.shuffle(lessons)
        loss = 0.0
        for file, at in lessons:
            optimizer.zero_grad()
            own = sentences[file][at : at + size][worker::workers]
            if own:
                texts, answers, there, pairs = teacher.lesson(file, own)
                states = network.encode(texts)
                wrong = network.label_loss(file, states, answers, there)
                if pairs and file != "pet":
                    wrong = wrong + 0.5 * network.pair_loss(file, states, *pairs)
                wrong.backward()
                loss += wrong.item()
            changes = torch.cat([(each.grad if each.grad is not None else torch.zeros_like(each)).view(-1) for each in parameters])
            torch.distributed.all_reduce(changes)
            for each, change in zip(parameters, changes.split([each.numel() for each in parameters])):
                each.grad = change.view_as(each) / workers
            nn.utils.clip_grad_norm_(parameters, 5)
            optimizer.step()
            pace.step()
        if worker == 0:
            print(f"{round + 1}/{ROUNDS}: {loss / len(lessons):.2f}", flush=True)
    if worker == 0:
        write(path, teacher, network)


def write(path, teacher, network):
    """A line that tells what follows; then for each table a scale for every row, and its numbers in a byte each."""
    tables = {name: table if table.dim() == 2 else table.unsqueeze(0) for name, table in network.state_dict().items()}
    about = {
        "words": teacher.words,
        "labels": teacher.labels,
        "steps": STEPS,
        "tables": [[name, *table.shape] for name, table in tables.items()],
    }
    with open(path, "wb") as file:
        file.write(json.dumps(about, ensure_ascii=False).encode() + b"\n")
        for table in tables.values():
            scales = table.abs().amax(1).clamp(min=1e-8) / 127
            file.write(struct.pack(f"<{len(scales)}f", *scales.tolist()))
            file.write((table / scales.unsqueeze(1)).round().to(torch.int8).numpy().tobytes())


if __name__ == "__main__":
    count = torch.multiprocessing.cpu_count()
    sentences = json.load(sys.stdin)
    torch.multiprocessing.spawn(learn, (count, sentences["exact"], sentences["rough"], sys.argv[1]), nprocs=count)
