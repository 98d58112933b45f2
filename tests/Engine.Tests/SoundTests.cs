using System.Runtime.InteropServices;
using Lexora.SoundMaker;
using SDL;

namespace Lexora.Engine.Tests;

public sealed class SoundTests
{
    private const int Second = Mixer.Rate;

    // A mapped file can't be deleted everywhere while the program runs, so the few clips stay beside the tests.
    private readonly string folder = Directory
        .CreateDirectory(Path.Combine(AppContext.BaseDirectory, "clips"))
        .FullName;
    private readonly Mixer mixer = new();

    [Fact]
    public void An_effect_plays_once_and_a_loop_goes_round()
    {
        var effect = mixer.Play(Steady(seconds: 0.5), 0.25f);
        var loop = mixer.Play(Steady(seconds: 0.5), 0.25f, loops: true);

        var heard = Mix(1);

        Assert.Equal(0.5, heard[Second / 4], 3);
        Assert.Equal(0.25, heard[Second * 3 / 4], 3);
        Assert.False(effect.IsPlaying);
        Assert.True(loop.IsPlaying);
    }

    [Fact]
    public void A_fade_is_even_and_a_new_one_takes_its_place()
    {
        var voice = mixer.Play(Steady(seconds: 9), 0);
        voice.Fade(0.8f, 2);
        Assert.Equal(0.4, Mix(1)[^1], 3);

        voice.Stop(1);
        var heard = Mix(1);

        Assert.Equal(0.2, heard[Second / 2], 3);
        Assert.Equal(0, heard[^1], 3);
        Assert.False(voice.IsPlaying);
    }

    [Fact]
    public void Stopping_pausing_and_going_on_never_click()
    {
        var voice = mixer.Play(Steady(seconds: 9), 0.5f);
        var heard = Mix(0.1);
        mixer.Pause("window");
        mixer.Pause("advert");
        mixer.Resume("window");
        heard = [.. heard, .. Mix(0.1), .. Mix(0.1)];
        Assert.Equal(0, heard[^1]);
        mixer.Resume("advert");
        heard = [.. heard, .. Mix(0.1), .. Mix(0.1)];
        Assert.Equal(0.5, heard[^1], 3);
        voice.Stop();
        heard = [.. heard, .. Mix(0.1)];

        Assert.Equal(0, heard[^1]);
        Assert.All(heard.Zip(heard[1..]), pair => Assert.InRange(pair.Second - pair.First, -0.01, 0.01));
    }

    [Fact]
    public void Nothing_is_heard_between_two_sounds_and_while_all_are_held()
    {
        var woken = 0;
        mixer.PlaybackRequested += () => woken++;
        Assert.True(mixer.IsSilent);
        mixer.Play(Steady(seconds: 0.5));
        Assert.Equal((false, 1), (mixer.IsSilent, woken));
        mixer.Pause("window");
        Assert.False(mixer.IsSilent);
        Mix(0.1);
        Assert.True(mixer.IsSilent);
        mixer.Resume("window");
        Assert.Equal((false, 2), (mixer.IsSilent, woken));
        Mix(1);
        Assert.True(mixer.IsSilent);
    }

    [Fact]
    public void Many_loud_sounds_together_stay_in_range()
    {
        for (var i = 0; i < 8; i++)
        {
            mixer.Play(Steady(seconds: 1));
        }

        Assert.All(Mix(0.5), value => Assert.InRange(value, 0.9f, 1f));
    }

    /// <summary>A sound service that ends or starts anew may not say so.</summary>
    [Fact]
    public void A_device_that_asks_for_no_more_sound_is_opened_anew()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_DRIVER, "dummy");
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DUMMY_TIMESCALE, "150");
        using var window = new Window("Lexora", drawnBy: RenderBackend.Memory);
        var voice = Mixer.Main.Play(Steady(seconds: 0.5), 0.01f);
        SoundDevice.Open();
        Thread.Sleep(1500);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DUMMY_TIMESCALE, "1");

        Assert.True(SpinWait.SpinUntil(() => !voice.IsPlaying, TimeSpan.FromSeconds(30)));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(4096)]
    [InlineData(10000)]
    public void A_packed_sound_loses_nothing(int frames)
    {
        // Silence, a tone, noise of one ear alone, and the loudest that there is.
        var noise = new Random(1);
        var samples = new short[2 * frames];
        for (var n = 0; n < samples.Length; n++)
        {
            samples[n] = (n / 4500) switch
            {
                0 => 0,
                1 => (short)(20000 * Math.Sin(0.05 * (n / 2))),
                2 => (short)(n % 2 * noise.Next(-9000, 9000)),
                _ => noise.Next(2) == 0 ? short.MinValue : short.MaxValue,
            };
        }

        var path = Path.Combine(folder, $"{frames}.flac");
        if (!File.Exists(path))
        {
            File.WriteAllBytes(path, FlacFile.Pack(samples));
        }

        // Played twice over, at a level that the mixer leaves as it is.
        mixer.Play(new SoundClip(path), 0.5f, loops: true);
        var heard = new float[4 * frames];
        mixer.Mix(heard);
        Assert.Equal(
            [.. samples, .. samples],
            heard.Select(static value => (short)MathF.Round(2 * value * short.MaxValue))
        );
    }

    [Theory]
    [InlineData("")]
    [InlineData("fLaC, and not a single note that anybody could ever want to hear")]
    [InlineData("RIFF, and then nothing that could be heard, however long one listens")]
    public void A_broken_file_is_refused(string content)
    {
        var path = Path.Combine(folder, "broken.wav");
        File.WriteAllText(path, content);
        Assert.Throws<InvalidDataException>(() => new SoundClip(path));
    }

    [Fact]
    public void A_sound_cant_hold_the_mixer_whatever_it_contains()
    {
        // A block of one sample in parts of none, then nothing but zeros, which it would look through.
        var samples = new short[2 * Second];
        new Random(1).NextBytes(MemoryMarshal.AsBytes(samples.AsSpan()));
        var sound = FlacFile.Pack(samples);
        byte[] empty = [.. sound[..42], 0xFF, 0xF8, 0x69, 0x18, 0, 0, 0, 0x10, 0x3C];
        Play("endless", empty, 1 << 28);
        Play("silent", [.. empty[..^1], 0], 1 << 28);

        // Blocks of one sample in a sound of long ones, each with as many zeros as a long one could have.
        byte[] header = [0xFF, 0xF8, 0x60, 0x18, 0, 0, 0],
            steady = [0, 0, 1],
            end = [0, 0];
        byte[] slow =
        [
            .. sound[..10],
            0x40,
            0,
            .. sound[12..42],
            .. header,
            .. steady,
            .. steady,
            .. end,
            .. header,
            0x10,
            .. new byte[130_000],
            1,
            .. steady,
            .. end,
        ];
        for (var voice = 0; voice < 10; voice++)
        {
            Play("slow", slow, slow.Length);
        }

        var damage = new Random(2);
        for (var file = 0; file < 40; file++)
        {
            var bytes = sound.ToArray();
            for (var hit = 0; hit < 20; hit++)
            {
                bytes[damage.Next(42, file % 2 == 0 ? 200 : bytes.Length)] = (byte)damage.Next(256);
            }

            Play($"damaged-{file}", bytes, bytes.Length);
        }

        void Play(string name, byte[] bytes, long length)
        {
            var path = Path.Combine(folder, $"{name}.flac");
            if (!File.Exists(path))
            {
                using var file = File.Create(path);
                file.Write(bytes);
                file.SetLength(length);
            }

            mixer.Play(new SoundClip(path), loops: true);
            var before = Environment.CpuUsage.TotalTime;
            Mix(0.1);
            Assert.InRange((Environment.CpuUsage.TotalTime - before).TotalSeconds, 0, 0.5);
        }
    }

    /// <summary>A clip that stays at full level, so that what is heard is the volume.</summary>
    private SoundClip Steady(double seconds)
    {
        var samples = (int)(seconds * Second) * 2;
        var path = Path.Combine(folder, $"{seconds}.wav");
        if (File.Exists(path))
        {
            return new SoundClip(path);
        }

        using (var file = new BinaryWriter(File.Create(path)))
        {
            file.Write("RIFF....WAVEfmt "u8);
            foreach (var number in new[] { 16, 0x20001, Second, Second * 4, 0x100004 })
            {
                file.Write(number);
            }

            file.Write("data"u8);
            file.Write(samples * 2);
            for (var i = 0; i < samples; i++)
            {
                file.Write(short.MaxValue);
            }
        }

        return new SoundClip(path);
    }

    /// <summary>What the left ear hears next.</summary>
    private float[] Mix(double seconds)
    {
        var frames = new float[(int)(seconds * Second) * 2];
        mixer.Mix(frames);
        return [.. frames.Where((_, i) => i % 2 == 0)];
    }
}
