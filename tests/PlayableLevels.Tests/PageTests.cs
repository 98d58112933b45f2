using PlayableLevel.Pages;

namespace Lexora.PlayableLevels.Tests;

/// <summary>Tests the mini-games and other pages without faults. Each page runs in its own process.</summary>
public sealed class PageTests : PageTest
{
    public PageTests()
    {
        PageView.IsSynchronous = true;
        Stage.Resize(540, 960);
    }

    [Fact]
    public void Mini_game_page_can_be_played_and_reports_success()
    {
        Play(
            """
            const canvas = document.getElementById("game"), pen = canvas.getContext("2d");
            canvas.width = innerWidth; canvas.height = innerHeight;
            pen.fillStyle = location.search === "?language=ar" && location.hash === "#music=1&sound=0&vibration=0" ? "#00ff00" : "#ff0000";
            pen.fillRect(0, 0, 540, 960);
            window.setPlayableSettings = ({ sound }) => { pen.fillStyle = sound ? "#0000ff" : "#ffff00"; pen.fillRect(0, 0, 540, 960); };
            canvas.addEventListener("pointerdown", press => {
                if (Math.abs(press.clientX - 135) < 1 && Math.abs(press.clientY - 480) < 1) {
                    const wait = milliseconds => new Promise(resolve => setTimeout(resolve, milliseconds));
                    (async () => {
                        await wait(150);
                        await wait(150);
                        tellGame("playable_level_complete?playable_level_result=success");
                    })();
                }
            });
            """
        );
        Run(0.1);
        Assert.Equal(["started", "loaded"], Received);
        Service.Show();
        using var picture = new SKBitmap(540, 960);
        Draw(picture);
        Assert.Equal(new SKColor(0, 255, 0), picture.GetPixel(200, 300));

        Service.ApplyPreferences(PlayableLevelPreferences.AllEnabled);
        Run();
        Draw(picture);
        Assert.Equal(new SKColor(0, 0, 255), picture.GetPixel(200, 300));

        Stage.Pointer.Press(new(270, 960));
        Run(0.2);
        Assert.True(Service.IsActive);
        Run(0.2);
        Assert.Equal("Success", Received[^1]);
        Assert.False(Service.IsActive);
    }

    [Theory]
    [InlineData("#f80", 0xFFFF8800)]
    [InlineData("rgba(255, 136, 0, 0.2)", 0x33FF8800)]
    [InlineData("rgb(255 300 -5 / 1e-7)", 0x00FFFF00)]
    [InlineData("rgb(1.2.3, 0, 0)", 0xFF000000)]
    [InlineData("rgb(٧, ٧, ٧)", 0xFF000000)]
    public void CSS_color_is_parsed(string text, uint color) => Assert.Equal(new SKColor(color), CssColor.Parse(text));

    [Fact]
    public void Mini_game_can_center_an_emoji_by_its_measured_bounds()
    {
        Play(
            """
            const pen = document.getElementById("game").getContext("2d");
            pen.canvas.width = pen.canvas.height = 300;
            pen.font = "100px Dosis";
            pen.textAlign = "center";
            const { actualBoundingBoxLeft: left, actualBoundingBoxRight: right, actualBoundingBoxAscent: above, actualBoundingBoxDescent: below } = pen.measureText("🛏️");
            pen.fillText("🛏️", 150 + (left - right) / 2, 150 + (above - below) / 2);
            """
        );
        Run(0.1);
        Service.Show();
        Stage.Resize(300, 300);
        using var picture = new SKBitmap(300, 300);
        Draw(picture);
        var pixels = Enumerable
            .Range(0, 300 * 300)
            .Select(static index => (X: index % 300, Y: index / 300))
            .Where(pixel => picture.GetPixel(pixel.X, pixel.Y) != SKColors.White)
            .ToList();
        Assert.InRange((pixels.Min(static pixel => pixel.X) + pixels.Max(static pixel => pixel.X)) / 2, 147, 152);
        Assert.InRange((pixels.Min(static pixel => pixel.Y) + pixels.Max(static pixel => pixel.Y)) / 2, 147, 152);
        Assert.InRange(pixels.Max(static pixel => pixel.X) - pixels.Min(static pixel => pixel.X), 50, 130);
    }

    [Fact]
    public void Anagram_mini_game_handles_quick_presses_during_animations()
    {
        PlayAnagram();
        Run(0.1);
        Service.Show();
        Tap(732, 1005);
        Tap(540, 1005);
        Tap(348, 1005);
        Run(4);
        Assert.True(Service.IsActive, "One word counted as two");

        // Take back the second letter. Press the third one before the second has returned to its place. It gets the
        // second slot, so take it back as well, and press the second letter before the third has returned.
        Tap(732, 1005);
        Tap(540, 1005);
        Run(0.5);
        Tap(540, 715);
        Tap(348, 1005);
        Run(0.5);
        Tap(540, 715);
        Tap(540, 1005);
        Run(0.5);
        Tap(348, 1005);
        Run(4);
        Assert.Equal("Success", Received[^1]);
    }

    [Fact]
    public void Anagram_mini_game_can_be_played_with_the_keyboard()
    {
        PlayAnagram();
        Run(0.1);
        Service.Show();
        TypeLetters("abc");

        // Select the letters of the second word one after another.
        Run(2);
        for (var letter = 0; letter < 3; letter++)
        {
            Stage.Pointer.StepThrough();
            Stage.Pointer.ClickSelected();
            Run(0.3);
        }

        Run(2);
        Assert.Equal(["started", "loaded", "won", "Success"], Received);
    }

    [Fact]
    public void Correct_letters_of_a_wrong_anagram_stay_in_place()
    {
        PlayGame("anagram", $"category: '', words: [{Word}]");
        Run(0.1);
        Service.Show();
        Tap(732, 1005);
        Tap(348, 1005);
        Tap(540, 1005);
        Run(2);

        // Pressing the correct first letter doesn't return it.
        Tap(732, 715);
        Run(0.5);
        Tap(540, 1005);
        Tap(348, 1005);
        Run(3);
        Assert.Equal("Success", Received[^1]);
    }

    [Fact]
    public void Mini_game_shows_the_answer_after_the_last_try_and_continues()
    {
        PlayGame(
            "missing-letter",
            "rounds: [{ emoji: '🐈', letters: ['C', 'A', 'T'], gap: 1, choices: [...'ABDEFG'] }]"
        );
        Run(0.1);
        Service.Show();
        foreach (var letter in "bdefg")
        {
            Stage.Pointer.TypeLetter($"{letter}");
            Run(0.1);
        }

        Run(10);
        Stage.Pointer.TypeLetter("a");
        Run(3);
        Assert.Equal(["started", "loaded"], Received);

        // Press the button below the answer.
        Tap(540, 1260);
        Run(0.5);
        Stage.Pointer.TypeLetter("a");
        Run(3);
        Assert.Equal(["started", "loaded", "won", "Success"], Received);
    }

    [Theory]
    [InlineData("ábc", true)]
    [InlineData("äbc", false)]
    public void Typed_accent_also_finds_the_letter_without_it(string typed, bool isCorrect)
    {
        PlayGame("anagram", $"category: '', words: [{Word}]");
        Run(0.1);
        Service.Show();
        TypeLetters(typed);
        Run(1);
        Assert.Equal(isCorrect, Received.Contains("won"));
    }

    [Fact]
    public void Next_press_ends_the_pause_between_two_missing_letters()
    {
        PlayGame("missing-letter", $"rounds: [{MissingLetter}, {MissingLetter}]");
        Run(0.1);
        Service.Show();
        Tap(150, 1260);
        Run(0.5);

        // This press doesn't choose a letter of the next word yet.
        Tap(150, 1260);
        Run(0.1);
        Assert.Equal(["started", "loaded"], Received);
        Tap(150, 1260);
        Assert.Equal(["started", "loaded", "won"], Received);
    }

    [Fact]
    public void Missing_letters_of_a_solved_riddle_complete_themselves()
    {
        var rounds = string.Join(", ", Enumerable.Repeat(MissingLetter, 6));
        PlayGame("missing-letter", $"riddle: '', needsRiddle: true, answer: [...'AAAAAA'], rounds: [{rounds}]");
        Run(0.1);
        Service.Show();

        // A wrong letter shows that the player doesn't know the answer yet.
        foreach (var letter in "abaaa")
        {
            Assert.Equal(["started", "loaded"], Received);
            Stage.Pointer.TypeLetter($"{letter}");
            Run(2);
        }

        Assert.Equal(["started", "loaded"], Received);
        Stage.Pointer.TypeLetter("a");
        Run(0.1);
        Assert.Equal(["started", "loaded", "won"], Received);
        Run(9);
        Assert.Equal("Success", Received[^1]);
    }

    [Theory]
    [InlineData(2, 15)]
    [InlineData(3, 45)]
    public void Hint_appears_when_the_player_has_had_time_to_think(int level, int seconds)
    {
        PlayGame(
            "anagram",
            $"category: '', words: [{Word}]",
            level,
            "setInterval(() => ui.needsHint() && ui.win(0), 100);"
        );
        Run(0.1);
        Service.Show();
        Run(seconds - 1);
        Assert.Equal(["started", "loaded"], Received);
        Run(2);
        Assert.Equal("Success", Received[^1]);
    }

    [Fact]
    public void Wrong_pairs_use_up_tries_until_the_answer_appears_and_comes_back_at_the_end()
    {
        PlayPairs();
        for (var tries = 0; tries < 5; tries++)
        {
            Assert.Equal(["started", "loaded"], Received);
            Tap(168, 860);
            Tap(664, 860);
            Run(0.5);
        }

        // The game shows SUNFLOWER. Neither pair can be chosen until the player continues.
        Tap(664, 860);
        Tap(912, 860);
        Tap(540, 1540);
        Run(0.5);

        // SUNFLOWER returns after the other pair.
        Tap(168, 860);
        Tap(416, 860);
        Tap(664, 860);
        Tap(912, 860);
        Run(0.5);
        Assert.Equal(["started", "loaded"], Received);
        Tap(168, 860);
        Tap(416, 860);
        Run(3);
        Assert.Equal(["started", "loaded", "won", "Success"], Received);
    }

    [Fact]
    public void Other_word_that_two_pictures_make_uses_up_no_try()
    {
        PlayPairs();
        for (var repetition = 0; repetition < 6; repetition++)
        {
            Tap(416, 860);
            Tap(664, 860);
            Run(0.5);
        }

        foreach (var x in (int[])[168, 416, 664, 912])
        {
            Tap(x, 860);
        }

        Run(3);
        Assert.Equal(["started", "loaded", "won", "Success"], Received);
    }

    [Theory]
    [InlineData("a c < b c")]
    [InlineData("b < a b c")]
    [InlineData("a b < b c")]
    public void Anagram_can_be_typed_quickly_after_taking_back_a_letter(string keys)
    {
        PlayGame("anagram", $"category: '', words: [{Word}], maxTries: 1");
        Run(0.1);
        Service.Show();
        foreach (var key in keys.Split(' '))
        {
            Stage.Pointer.TypeLetter(key == "<" ? "Backspace" : key);
            Run(0.08);
        }

        // The word is solved at the first try. Otherwise, the wrong tiles would return first.
        Run(1);
        Assert.Equal(["started", "loaded", "won"], Received);
    }

    [Fact]
    public void Other_word_with_the_letters_of_an_anagram_uses_up_no_try()
    {
        PlayGame("anagram", $"category: '', words: [{Word}], others: [{{ text: 'CBA', letters: ['C', 'B', 'A'] }}]");
        Run(0.1);
        Service.Show();
        for (var repetition = 0; repetition < 6; repetition++)
        {
            TypeLetters("cba");
            Run(2);
        }

        TypeLetters("abc");
        Run(3);
        Assert.Equal(["started", "loaded", "won", "Success"], Received);
    }

    [Fact]
    public void Mini_game_can_be_played_after_resizing_the_window()
    {
        PlayAnagram();
        Run(0.1);
        Service.Show();
        for (var step = 0; step < 60; step++)
        {
            Stage.Resize(1000 + 10 * step, 1000);
            Run();
        }

        Assert.Equal(["started", "loaded"], Received);

        // Tap the letters in their new positions: a wide window shows them next to the title bar instead of below it.
        Stage.Resize(1952, 1080);
        Run(0.1);
        for (var word = 0; word < 2; word++)
        {
            foreach (var x in (int[])[864, 672, 480])
            {
                var letter = Stage.ToCanvas(new(x, 675));
                Tap(letter.X, letter.Y);
            }

            Run(4);
        }

        Assert.Equal("Success", Received[^1]);
    }

    [Fact]
    public void Mini_game_audio_element_is_paused_if_its_file_cannot_be_played()
    {
        WriteSound("whole.wav");
        File.WriteAllText(Path.Combine(Folder, "broken.wav"), "No sound at all");
        Play(
            """
            document.getElementById("game").getContext("2d").fillRect(0, 0, 9, 9);
            const sounds = ["whole.wav", "broken.wav", "none.wav", "../none.wav"].map(name => new Audio(name));
            sounds.forEach(sound => sound.play());
            setTimeout(() => {
                const playing = sounds.map(sound => !sound.paused).join();
                sounds[0].pause();
                tellGame("playable_level_complete?playable_level_result=" + (playing === "true,false,false,false" && sounds[0].paused ? "Success" : "Fail"));
            }, 50);
            """
        );
        Run(0.2);
        Assert.Equal("Success", Received[^1]);
    }

    [Fact]
    public void Mini_game_can_play_sounds_of_the_game_but_no_other_files()
    {
        WriteSound("own.wav");
        Directory.CreateDirectory(Path.Combine(Folder, "content", "sounds"));
        WriteSound("content/private.wav");
        WriteSound("content/sounds/shared.wav");
        var address = new PageAddress(Path.Combine(Folder, "index.html"), "", "");
        var content = Files.ContentFolder;
        try
        {
            Files.ContentFolder = Path.Combine(Folder, "content");
            string[] names = ["own.wav", "shared.wav", "../private.wav", "none.wav", ""];
            Assert.Equal(["own.wav", "shared.wav"], names.Where(name => address.FindSound(name) != null));
            Assert.Null(address.Find("shared.wav"));
        }
        finally
        {
            Files.ContentFolder = content;
        }
    }

    [Fact]
    public void Script_error_after_loading_does_not_end_a_mini_game()
    {
        Play(
            """
            document.getElementById("game").getContext("2d").fillRect(0, 0, 9, 9);
            setTimeout(() => nothing.here(), 10);
            setTimeout(() => tellGame("playable_level_complete?playable_level_result=won"), 20);
            setTimeout(() => tellGame("playable_level_complete?playable_level_result=Fail"), 30);
            """
        );
        Run(0.2);
        Assert.Equal(["started", "loaded", "Fail"], Received);
    }

    [Fact]
    public void Loading_a_missing_mini_game_page_reports_a_failure_in_a_later_frame()
    {
        Service.LoadFromPersistentDataPath(Path.Combine(Folder, "none", "index.html"), Callbacks());
        Assert.Empty(Received);
        Run(0.1);
        Assert.Equal(["started", "failed False", "Fail"], Received);
        TakeErrors();
    }

    [Fact]
    public void Escape_closes_a_mini_game_that_is_still_loading()
    {
        Play("setInterval(() => 0, 10);");
        Run(0.1);
        Stage.PressBack();
        Run();
        Assert.Equal(["started", "Exit"], Received);
    }

    [Fact]
    public void Mini_game_closes_only_after_a_second_press_on_its_close_button()
    {
        PlayAnagram();
        Run(0.1);
        Service.Show();
        Tap(992, 96);
        Tap(732, 1005);
        Tap(992, 96);

        // Quick further presses, as in a double or triple click, don't close the mini-game.
        Run(0.14);
        Tap(992, 96);
        Run(0.14);
        Tap(992, 96);
        Run(0.4);
        Assert.Equal(["started", "loaded"], Received);

        Tap(992, 96);
        Run(0.1);
        Assert.Equal(["started", "loaded", "Exit"], Received);
    }

    [Fact]
    public void Mini_game_that_handles_Escape_itself_closes_only_after_two_presses_in_a_row()
    {
        Play(
            """
            document.getElementById("game").getContext("2d").fillRect(0, 0, 9, 9);
            addEventListener("keydown", event => event.key === "Escape" && event.preventDefault());
            """
        );
        Run(0.1);
        Service.Show();
        Stage.PressBack();
        Run(3);
        Tap(9, 9);

        // Quick presses count as one.
        for (var press = 0; press < 3; press++)
        {
            Stage.PressBack();
            Run(0.2);
        }

        Run(3);
        Assert.Equal(["started", "loaded"], Received);

        Stage.PressBack();
        Run();
        Assert.Equal(["started", "loaded", "Exit"], Received);
    }

    [Theory]
    [InlineData("anagram", $"category: '', words: [{Word}]", 732, 1005, 540, 1005, 348, 1005)]
    [InlineData(
        "missing-letter",
        "rounds: [{ emoji: '🐈', letters: ['C', 'A', 'T'], gap: 1, choices: ['A', 'B', 'C', 'D'] }]",
        150,
        1260
    )]
    [InlineData("pairs", "pairs: [{ text: 'HOT DOG', pictures: ['🔥', '🐕'] }]", 168, 860, 416, 860)]
    [InlineData(
        "word-search",
        "grid: Array(8).fill(Array(8).fill('A')), lastLetters: [], words: [{ text: 'A', from: { column: 5, row: 0 }, to: { column: 5, row: 0 } }]",
        358,
        392
    )]
    public void Mini_game_is_won_with_the_last_correct_move_even_if_the_player_leaves(
        string game,
        string texts,
        params int[] taps
    )
    {
        PlayGame(game, texts);
        Run(0.1);
        Service.Show();
        Run(4);
        for (var tap = 0; tap < taps.Length; tap += 2)
        {
            Assert.Equal(["started", "loaded"], Received);
            Tap(taps[tap], taps[tap + 1]);
        }

        Stage.PressBack();
        Run(0.1);
        Assert.Equal(["started", "loaded", "won", "Success"], Received);
    }

    [Fact]
    public void Canceled_selection_in_the_word_search_finds_no_word()
    {
        PlayGame(
            "word-search",
            "grid: Array(8).fill(Array(8).fill('A')), lastLetters: [], words: [{ text: 'A', from: { column: 5, row: 0 }, to: { column: 5, row: 0 } }]"
        );
        Run(0.1);
        Service.Show();
        Run(4);
        Stage.Pointer.Press(new(358, 392));
        Run(0.1);
        Stage.Pointer.Cancel();
        Run(0.1);
        Stage.PressBack();
        Run(0.1);
        Assert.DoesNotContain("won", Received);
    }

    [Theory]
    [InlineData("setTimeout(() => { while (true) { } }, 50);")]
    [InlineData("while (true) { }")]
    [InlineData("setTimeout(() => tellGame('playable_level_complete?playable_level_result=Fail'), 50);")]
    public void Mini_game_stays_won_even_if_its_page_fails_afterwards(string afterwards)
    {
        Play(
            $$"""
            document.getElementById("game").getContext("2d").fillRect(0, 0, 9, 9);
            addEventListener("pointerdown", () => { tellGame("playable_level_won"); {{afterwards}} });
            """
        );
        Run(0.1);
        Service.Show();
        Tap(9, 9);
        Run(0.2);
        Assert.Equal(["started", "loaded", "won", "Success"], Received);
        TakeErrors();
    }

    [Fact]
    public void Press_just_before_leaving_a_mini_game_can_still_win_it()
    {
        PageView.IsSynchronous = false;
        Play(
            """
            document.getElementById("game").getContext("2d").fillRect(0, 0, 9, 9);
            addEventListener("pointerdown", () => { for (const end = Date.now() + 50; Date.now() < end;) { } tellGame("playable_level_won"); });
            """
        );
        RunUntil("loaded");
        Service.Show();
        Run();
        Stage.Pointer.Press(new(9, 9));
        Stage.PressBack();
        RunUntil("Success");
    }

    private const string Word = "{ text: 'ABC', letters: ['A', 'B', 'C'], scrambled: ['A', 'B', 'C'] }";

    private const string MissingLetter =
        "{ emoji: '🐈', letters: ['C', 'A', 'T'], gap: 1, place: 0, choices: ['A', 'B', 'D', 'E'] }";

    private void PlayAnagram() => PlayGame("anagram", $"category: '', words: [{Word}, {Word}]");

    /// <summary>Plays a game with the pairs SUNFLOWER and DOORBELL, in which a flower and a door make a word too.</summary>
    private void PlayPairs()
    {
        PlayGame(
            "pairs",
            "pairs: [{ text: 'SUNFLOWER', pictures: ['☀️', '🌼'] }, { text: 'DOORBELL', pictures: ['🚪', '🔔'] }], others: [{ text: 'FLOWER DOOR', pictures: ['🌼', '🚪'] }]"
        );
        Run(0.1);
        Service.Show();
        Run(2);
    }

    private void TypeLetters(string letters)
    {
        foreach (var letter in letters)
        {
            Stage.Pointer.TypeLetter($"{letter}");
            Run(0.3);
        }
    }

    /// <summary>Plays a mini-game with the given texts. Its parts keep their order instead of being shuffled.</summary>
    private void PlayGame(string name, string texts, int level = 1, string script = "")
    {
        var games = Path.Combine(AppContext.BaseDirectory, "games");
        Play(
            $$"""
            Math.random = () => 0.99;
            const LEVEL = {
                number: {{level}}, scene: { tray: "#000000", place: "#000000", sky: ["#ffffff", "#ffffff", "#ffffff"], ridges: ["#ffffff"], seed: 1, horizon: 1400 },
                sounds: { music: { file: "none", volume: 1 } },
                languages: { en: { title: "", help: "", won: "", leave: "", otherWord: "", others: [], {{texts}} } },
            };
            {{File.ReadAllText(Path.Combine(games, "shared", "ui.js"))}}
            {{File.ReadAllText(Path.Combine(games, "games", $"{name}.js"))}}
            {{script}}
            """
        );
    }

    /// <summary>Runs frames in real time until a callback was called.</summary>
    private void RunUntil(string callback)
    {
        var watch = System.Diagnostics.Stopwatch.StartNew();
        while (!Received.Contains(callback))
        {
            Assert.True(
                watch.Elapsed.TotalSeconds < 20,
                $"\"{callback}\" didn't follow within 20 seconds. Received: {string.Join(", ", Received)}"
            );
            Run();
            Thread.Sleep(17);
        }
    }

    private void Tap(float x, float y)
    {
        Stage.Pointer.Press(new(x, y));
        Run(0.03);
        Stage.Pointer.Release(new(x, y));
        Run(0.03);
    }
}
