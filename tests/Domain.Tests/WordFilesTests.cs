using Lexora.LevelCompiler.Words;

namespace Lexora.Domain.Tests;

public sealed class WordFilesTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory();

    public void Dispose() => folder.Delete(recursive: true);

    private List<Category> Read(string lines)
    {
        File.WriteAllText(Path.Combine(folder.FullName, "music.txt"), lines);
        return WordFiles.Read(folder.FullName);
    }

    [Fact]
    public void A_line_has_a_name_a_difficulty_neighbours_and_words()
    {
        var categories = Read("""
            # a comment
            STRINGS 2 ~ GUITAR 🎸, Fruit: guitar, violin, cello, double bass, harp
              also fits: puppet, 🪁
            GUITAR 🎸 3: string, fret, neck, pick, bridge

            Fruit 1: apple 🍎, pear 🍐, lemon 🍋, cherry 🍒, red grapes 🍇
            """);

        var (strings, guitar, fruit) = (categories[0], categories[1], categories[2]);
        Assert.Equal(("STRINGS", null, 2, "music"), (strings.Name, strings.Emoji, strings.Difficulty, strings.Theme));
        Assert.True(strings.IsNear(guitar) && fruit.IsNear(strings) && !fruit.IsNear(guitar));
        Assert.Equal(("GUITAR", "🎸", true), (guitar.Name, guitar.Emoji, guitar.IsPicture));
        Assert.Equal(new Word("RED GRAPES", "🍇"), fruit.Words[^1]);
        Assert.Equal([false, false, true], categories.Select(category => category.IsEmoji));
        Assert.All([new("THE PUPPETS", null), new("KITE", "🪁"), .. strings.Words], word => Assert.True(strings.Has(word)));
        Assert.False(strings.Has(fruit.Words[0]) || fruit.Has(strings.Words[0]));
    }

    [Fact]
    public void Words_that_all_begin_or_end_alike_claim_others_that_do()
    {
        var categories = Read("""
            START WITH CAR 2: carpet, carrot, caramel, cargo, carnival
            END IN AGE 2: garage, cabbage, village, bandage, marriage
            GYMNASTICS 2: cartwheel, vault, beam, floor, rings
            BIRDS 2: plumage, wing, beak, talon, crop
            """);

        Assert.Equal([categories[2].Words[0], categories[3].Words[0]], categories[2].Words.Concat(categories[3].Words)
            .Where(word => categories[0].Has(word) || categories[1].Has(word)));
    }

    [Theory]
    [InlineData("FRUIT 4: a, b, c, d, e", "a line is NAME difficulty")]
    [InlineData("FRUIT 1: a, b, c, d", "FRUIT has 4 words")]
    [InlineData("FRUIT 1: a, b, c, d, A", "A stands there 2 times")]
    [InlineData("FRUIT 1: a, b, c, d, pomegranates and red pears", "POMEGRANATES AND RED PEARS does not fit")]
    [InlineData("FRUIT 1: a 🍎, b, c, d, e", "B has no emoji")]
    [InlineData("FRUIT 1: a 🍎, b 🍐, c 🍎, d 🍋, e 🍒", "🍎 stands for 2 words")]
    [InlineData("FRUIT 1 ~ TREES: a, b, c, d, e", "there is no category TREES")]
    [InlineData("FRUIT 🍎 1: a, b, c, d, e", "the picture FRUIT is a word of no category")]
    [InlineData("FRUIT 1: a, b, c, d, e\nFRUIT 1: f, g, h, i, j", "FRUIT is already in")]
    [InlineData("X 1: a 🍎, b 🍐, c 🍇, d 🍋, e 🍒\nY 1: a 🍏, f 🍍, g 🍉, h 🍌, i 🍓", "A is 🍏 here and 🍎 elsewhere")]
    public void A_line_that_cannot_be_used_is_named_with_its_place(string lines, string reason)
    {
        var faults = Assert.Throws<WordFileException>(() => Read($"# fruit\n{lines}"));

        Assert.Contains($"music.txt({lines.Split('\n').Length + 1}): error: {reason}", faults.Message);
    }
}
