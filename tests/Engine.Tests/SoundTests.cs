/*
 * Checks sound clips, the mixer and the sound device by the samples and states they produce. The
 * volume tests play a clip from Steady on a private mixer and pull samples with Mix, so sound time
 * passes only as far as a test mixes. The two device tests open SoundDevice under SDL's dummy
 * video driver instead and wait in real time. The clips of Steady, the lossless test and the
 * damage test stay in one folder and are reused if they exist, so a change to their content takes
 * effect only under a new name or after the old files are deleted.
 */
using System.Runtime.InteropServices;
using Lexora.SoundMaker;
using SDL;

namespace Lexora.Engine.Tests;

public sealed class SoundTests
{
    /// <summary>
    /// A frame holds a left and a right sample, so buffers and files need twice this number of
    /// values per second.
    /// </summary>
    private const int Second = Mixer.Rate;

    // Keep the sound files next to the tests instead of in a temporary folder. Some systems can't delete them while the
    // program runs, because they are memory-mapped.
    private readonly string folder = Directory
        .CreateDirectory(Path.Combine(AppContext.BaseDirectory, "clips"))
        .FullName;
    /// <summary>
    /// xUnit creates a new instance of this class for each test case, so no voice or pause carries
    /// over to another test.
    /// </summary>
    private readonly Mixer mixer = new();

    [Fact]
    public void Sound_effect_plays_once_and_looped_sound_repeats()
    {
        var effect = mixer.Play(Steady(seconds: 0.5), 0.25f);
        var loop = mixer.Play(Steady(seconds: 0.5), 0.25f, loops: true);

        var heard = Mix(1);

        // After 0.25 s both clips sound and add up to 0.25 + 0.25 = 0.5. After 0.75 s the effect
        // of 0.5 s has ended, and the loop is in its second round.
        Assert.Equal(0.5, heard[Second / 4], 3);
        Assert.Equal(0.25, heard[Second * 3 / 4], 3);
        Assert.False(effect.IsPlaying);
        Assert.True(loop.IsPlaying);
    }

    [Fact]
    public void Fading_sound_can_be_stopped_with_another_fade()
    {
        var voice = mixer.Play(Steady(seconds: 9), 0);
        voice.Fade(0.8f, 2);
        // The fade from 0 to 0.8 takes 2 s, so one second brings it to 0.4.
        Assert.Equal(0.4, Mix(1)[^1], 3);

        // The new fade starts at the current 0.4, not at the old target of 0.8, so 0.2 is left
        // after half a second.
        voice.Stop(1);
        var heard = Mix(1);

        Assert.Equal(0.2, heard[Second / 2], 3);
        Assert.Equal(0, heard[^1], 3);
        Assert.False(voice.IsPlaying);
    }

    [Fact]
    public void Stopping_or_pausing_a_sound_causes_no_audible_click()
    {
        var voice = mixer.Play(Steady(seconds: 9), 0.5f);
        var heard = Mix(0.1);
        // Pauses are told apart by name. Resuming "window" leaves "advert" in force, so the sound
        // has to stay silent until that one is resumed too.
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
        // Neighboring samples may differ by 0.01 at most, so a change from 0.5 to 0 must be spread
        // over at least 50 samples. The pieces are joined first, so that a jump between two calls
        // of Mix is found as well.
        Assert.All(heard.Zip(heard[1..]), pair => Assert.InRange(pair.Second - pair.First, -0.01, 0.01));
    }

    [Fact]
    public void Pause_can_fade_the_sounds_out_and_in_again()
    {
        mixer.Play(Steady(seconds: 9), 0.5f);
        Mix(0.1);
        mixer.Pause("page", fadeTime: 1);
        Assert.Equal(0.25, Mix(0.5)[^1], 3);
        // Together with the 0.5 s above, this makes 1.1 s, which is longer than the fade of 1 s.
        Mix(0.6);
        Assert.True(mixer.IsSilent);
        mixer.Resume("page", fadeTime: 1);
        Assert.Equal(0.25, Mix(0.5)[^1], 3);
    }

    [Fact]
    public void Sound_mixer_is_silent_between_sounds_and_while_paused()
    {
        var woken = 0;
        mixer.PlaybackRequested += () => woken++;
        Assert.True(mixer.IsSilent);
        mixer.Play(Steady(seconds: 0.5));
        Assert.Equal((false, 1), (mixer.IsSilent, woken));
        mixer.Pause("window");
        // The pause needs mixed samples to lower the volume, so the mixer isn't silent until the
        // next Mix.
        Assert.False(mixer.IsSilent);
        Mix(0.1);
        Assert.True(mixer.IsSilent);
        mixer.Resume("window");
        Assert.Equal((false, 2), (mixer.IsSilent, woken));
        // Less than 0.5 s of the clip is left, so it ends within this second and the mixer falls
        // silent without a pause.
        Mix(1);
        Assert.True(mixer.IsSilent);
    }

    [Fact]
    public void Mix_of_many_loud_sounds_stays_within_the_valid_sample_range()
    {
        // Eight clips at full level would add up to 8. The mixer has to bring that down to at most
        // 1 and still stay loud, hence the lower limit of 0.9.
        for (var i = 0; i < 8; i++)
        {
            mixer.Play(Steady(seconds: 1));
        }

        Assert.All(Mix(0.5), value => Assert.InRange(value, 0.9f, 1f));
    }

    /// <summary>The sound service of the system can end or restart without reporting it.</summary>
    [Fact]
    public void Sound_device_that_stops_requesting_data_is_reopened()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_DRIVER, "dummy");
        // Slows the dummy device down so much that it seems to have stopped asking for samples.
        // The hint has to be set before the device is opened.
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DUMMY_TIMESCALE, "150");
        using var window = new Window("Lexora", drawnBy: RenderBackend.Memory);
        // Uses the shared mixer, because the device doesn't know the private one of this class.
        var voice = Mixer.Main.Play(Steady(seconds: 0.5), 0.01f);
        SoundDevice.Open();
        Thread.Sleep(1500);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DUMMY_TIMESCALE, "1");

        // The voice ends only after its 0.5 s have been mixed, so its end shows that samples are
        // being requested again.
        Assert.True(SpinWait.SpinUntil(() => !voice.IsPlaying, TimeSpan.FromSeconds(30)));
    }

    [Fact]
    public void Sound_device_closes_after_a_silence_and_can_be_reopened_before_the_next_sound()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_DRIVER, "dummy");
        using var window = new Window("Lexora", drawnBy: RenderBackend.Memory);
        SoundDevice.Open();
        WaitFor(isOpen: true);
        // Nothing is played here, so the device has to close on its own. SpinUntil returns false
        // after 30 s, which fails the test.
        WaitFor(isOpen: false);
        SoundDevice.Prepare();
        WaitFor(isOpen: true);

        static void WaitFor(bool isOpen) =>
            Assert.True(SpinWait.SpinUntil(() => SoundDevice.IsOpen == isOpen, TimeSpan.FromSeconds(30)));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(4096)]
    [InlineData(10000)]
    public void FLAC_sound_is_decoded_without_loss(int frames)
    {
        // Silence, a tone, noise in one channel only, multiples of 8, and the loudest possible samples.
        var noise = new Random(1);
        // Left and right samples alternate. With 10000 frames there are 20000 values, enough for
        // all five sections of 4500. The short cases contain only silence.
        var samples = new short[2 * frames];
        for (var n = 0; n < samples.Length; n++)
        {
            // The index n / 2 gives both channels the same tone, and n % 2 is 0 for the left
            // channel, which keeps the noise on the right.
            samples[n] = (n / 4500) switch
            {
                0 => 0,
                1 => (short)(20000 * Math.Sin(0.05 * (n / 2))),
                2 => (short)(n % 2 * noise.Next(-9000, 9000)),
                3 => (short)(8 * noise.Next(-900, 900)),
                _ => noise.Next(2) == 0 ? short.MinValue : short.MaxValue,
            };
        }

        var path = Path.Combine(folder, $"lossless-{frames}.flac");
        // A file of an earlier run can be reused, because the fixed seed gives the same samples
        // again.
        if (!File.Exists(path))
        {
            File.WriteAllBytes(path, FlacFile.Pack(samples));
        }

        // Play the sound twice in a row, at a level that the mixer doesn't compress.
        mixer.Play(new SoundClip(path), 0.5f, loops: true);
        // Room for two rounds of 2 * frames values, so the seam of the loop is compared too. The
        // factor 2 below undoes the volume of 0.5.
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
    public void Invalid_sound_file_is_rejected(string content)
    {
        // The cases share this name, and each one overwrites the file of the case before.
        var path = Path.Combine(folder, "broken.wav");
        File.WriteAllText(path, content);
        Assert.Throws<InvalidDataException>(() => new SoundClip(path));
    }

    [Fact]
    public void Damaged_sound_file_cannot_block_the_mixer()
    {
        // A block of one sample, followed only by zeros. Without a limit, the decoder would search all of these zeros
        // for the next value.
        var samples = new short[2 * Second];
        new Random(1).NextBytes(MemoryMarshal.AsBytes(samples.AsSpan()));
        var sound = FlacFile.Pack(samples);
        // The first 42 bytes are the FLAC marker (4), a block header (4) and the stream
        // information (34). They stay intact so that the clip is accepted and the decoder gets to
        // the block behind them.
        byte[] empty = [.. sound[..42], 0xFF, 0xF8, 0x69, 0x18, 0, 0, 0, 0x10, 0x3C];
        Play("endless", empty, 1 << 28);
        Play("silent", [.. empty[..^1], 0], 1 << 28);

        // Blocks of only one sample, with as many zeros as a long block may contain, so decoding takes as long as
        // possible.
        byte[] header = [0xFF, 0xF8, 0x60, 0x18, 0, 0, 0],
            steady = [0, 0, 1],
            end = [0, 0];
        // Bytes 10 and 11 hold the largest block size of the stream, high byte first, so 0x40 and
        // 0 allow blocks of 16384 samples.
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
        // The voices loop on the same mixer, so the load grows with each round and the last one
        // measures up to ten of them together.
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
                // Spares the 42 bytes of the stream header. Even files are hit only before byte
                // 200, close to the start, odd ones anywhere up to the end. The fixed seed repeats
                // the same damage in each run.
                bytes[damage.Next(42, file % 2 == 0 ? 200 : bytes.Length)] = (byte)damage.Next(256);
            }

            Play($"damaged-{file}", bytes, bytes.Length);
        }

        // Writes the bytes, extends the file to the given length and checks that mixing 0.1 s
        // costs at most 0.5 s of processor time. Voices of earlier calls that still play count
        // too.
        void Play(string name, byte[] bytes, long length)
        {
            var path = Path.Combine(folder, $"{name}.flac");
            if (!File.Exists(path))
            {
                // The file is closed at the end of this block, before the clip opens it.
                using var file = File.Create(path);
                file.Write(bytes);
                file.SetLength(length);
            }

            mixer.Play(new SoundClip(path), loops: true);
            // Processor time, unlike clock time, doesn't grow while other programs keep the
            // machine busy.
            var before = Environment.CpuUsage.TotalTime;
            Mix(0.1);
            Assert.InRange((Environment.CpuUsage.TotalTime - before).TotalSeconds, 0, 0.5);
        }
    }

    /// <summary>A clip at constant full level, so that the mixed samples show the volume.</summary>
    private SoundClip Steady(double seconds)
    {
        // The cast comes before the doubling, so the count is even and the file ends with a
        // complete frame.
        var samples = (int)(seconds * Second) * 2;
        var path = Path.Combine(folder, $"{seconds}.wav");
        if (File.Exists(path))
        {
            return new SoundClip(path);
        }

        using (var file = new BinaryWriter(File.Create(path)))
        {
            file.Write("RIFF....WAVEfmt "u8);
            // BinaryWriter stores the low byte first, so 0x20001 becomes the two 16-bit fields 1
            // (PCM) and 2 (channels), and 0x100004 becomes 4 bytes per frame and 16 bits per
            // sample. The leading 16 is the length of this format block.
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

    /// <summary>Returns the next samples of the left channel.</summary>
    private float[] Mix(double seconds)
    {
        // Mixing moves the sounds on, so consecutive calls return consecutive pieces.
        var frames = new float[(int)(seconds * Second) * 2];
        mixer.Mix(frames);
        return [.. frames.Where((_, i) => i % 2 == 0)];
    }
}
