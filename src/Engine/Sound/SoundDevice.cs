using System.Collections.Immutable;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>Brings <see cref="Mixer.Main"/>, and what plays beside it, to the player's ears. Without speakers the sounds play on, unheard.</summary>
public static unsafe class SoundDevice
{
    /// <summary>
    /// Frames the device asks for at a time: two such buffers keep the sound within 50 ms of the touch. Smaller ones would
    /// wake a resting machine more often than all the rest of the game.
    /// </summary>
    private const int BufferFrames = 1024;

    /// <summary>
    /// So long nothing is heard before the device is given back: also silence wakes the machine forty times a second. The next
    /// sound opens it again.
    /// </summary>
    private const int SilenceTimeout = 10 * Mixer.Rate;

    private const string Alsa = "alsa";

    /// <summary>Nobody hears this one, but sounds go on and end.</summary>
    private const string DummyDriver = "dummy";

    /// <summary>Frames until speakers that are missing are looked for again, at first and at last.</summary>
    private const int MinRetryDelay = 2 * Mixer.Rate;
    private const int MaxRetryDelay = 64 * Mixer.Rate;

    /// <summary>
    /// The ways to the speakers. SDL's own way to PulseAudio ends the program where that has no output, and ALSA leads there too.
    /// </summary>
    private static readonly string?[] Drivers = OperatingSystem.IsLinux() ? ["pipewire", Alsa] : [null];

    /// <summary>Milliseconds without a question for sound after which the device is taken for dead: PipeWire's end is told to nobody.</summary>
    private const int WatchdogTimeout = 3000;

    /// <summary>Milliseconds that the end of the program waits for the device.</summary>
    private const int CloseTimeout = 1000;

    private static readonly Lock deviceLock = new();
    private static readonly Timer watchdog = new(static _ => Reconnect());
    private static SDL_AudioStream* stream;
    private static bool isWanted;
    private static int silentFrames;
    private static int unheardFrames;
    private static int retryDelay;
    private static ImmutableArray<Mixer> additionalMixers = [];

    private static bool IsSilent => Mixer.Main.IsSilent && additionalMixers.IsEmpty;

    /// <summary>
    /// Lets the player hear what plays, until the window closes. That takes a moment, or many seconds where the sound service
    /// hangs, and nobody waits for it. False without a window: there is nobody to hear it.
    /// </summary>
    public static bool Open()
    {
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) == 0)
        {
            return false;
        }

        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, $"{BufferFrames}");
        Mixer.Main.PlaybackRequested += EnsureOpen;
        isWanted = true;
        EnsureOpen();
        return true;
    }

    /// <summary>Nobody hears anything any more. False when a sound service that doesn't answer still holds the device.</summary>
    internal static bool Close()
    {
        Mixer.Main.PlaybackRequested -= EnsureOpen;
        isWanted = false;
        if (!deviceLock.TryEnter(CloseTimeout))
        {
            return false;
        }

        CloseStream();
        deviceLock.Exit();
        return true;
    }

    /// <summary>Lets a mixer of its own be heard too, until it is removed.</summary>
    public static void Add(Mixer mixer)
    {
        ImmutableInterlocked.Update(ref additionalMixers, static (all, added) => all.Add(added), mixer);
        EnsureOpen();
    }

    public static void Remove(Mixer mixer) =>
        ImmutableInterlocked.Update(ref additionalMixers, static (all, removed) => all.Remove(removed), mixer);

    /// <summary>Opens the device where it rests, on another thread: whoever plays a sound doesn't wait for it.</summary>
    private static void EnsureOpen()
    {
        if (isWanted && stream == null)
        {
            ThreadPool.QueueUserWorkItem(static _ => OpenStream());
        }
    }

    /// <summary>A device went away, or may have come: the connection to the sound service may be dead, and is made anew.</summary>
    internal static void Reconnect() =>
        ThreadPool.QueueUserWorkItem(static _ =>
        {
            lock (deviceLock)
            {
                CloseStream();
                SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            }

            if (!IsSilent)
            {
                OpenStream();
            }
        });

    private static void CloseIfSilent()
    {
        lock (deviceLock)
        {
            if (IsSilent)
            {
                CloseStream();
            }
        }

        // What began meanwhile has found the device still open.
        if (!IsSilent)
        {
            EnsureOpen();
        }
    }

    private static void OpenStream()
    {
        lock (deviceLock)
        {
            if (!isWanted || stream != null)
            {
                return;
            }

            if (
                (retryDelay == 0 && SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) != 0 && TryOpen()) || Drivers.Any(TryOpen)
            )
            {
                retryDelay = 0;
                return;
            }

            if (retryDelay == 0)
            {
                Log.Warning($"[SoundDevice] No sound: {SDL_GetError()}");
            }

            (unheardFrames, retryDelay) = (0, Math.Clamp(2 * retryDelay, MinRetryDelay, MaxRetryDelay));
            TryOpen(DummyDriver);
        }
    }

    private static void CloseStream()
    {
        SDL_DestroyAudioStream(stream);
        stream = null;
        watchdog.Change(Timeout.Infinite, Timeout.Infinite);
    }

    private static bool TryOpen(string? way)
    {
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, way);
        if (way != Alsa || !NativeLibrary.TryLoad("libasound.so.2", out var library))
        {
            return TryOpen();
        }

        // Where it finds no speakers, it would fill the player's terminal again and again.
        if (NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var setListener))
        {
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)setListener)(&IgnoreAlsaError);
        }

        // Only SDL may keep it loaded: it looks for a sound service when it is loaded anew, and never again.
        var isOpen = TryOpen();
        NativeLibrary.Free(library);
        return isOpen;
    }

    private static bool TryOpen()
    {
        var format = new SDL_AudioSpec
        {
            format = SDL_AUDIO_F32,
            channels = 2,
            freq = Mixer.Rate,
        };
        stream =
            SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) != 0 || SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)
                ? SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Feed, 0)
                : null;
        if (stream == null)
        {
            return false;
        }

        watchdog.Change(WatchdogTimeout, Timeout.Infinite);
        return SDL_ResumeAudioStreamDevice(stream);
    }

    /// <summary>SDL tells what went wrong.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void IgnoreAlsaError() { }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Feed(nint context, SDL_AudioStream* wanting, int bytes, int total)
    {
        watchdog.Change(WatchdogTimeout, Timeout.Infinite);
        silentFrames = IsSilent ? silentFrames + bytes / (2 * sizeof(float)) : 0;
        if (silentFrames > SilenceTimeout)
        {
            silentFrames = 0;
            ThreadPool.QueueUserWorkItem(static _ => CloseIfSilent());
        }

        if (retryDelay > 0 && (unheardFrames += bytes / (2 * sizeof(float))) > retryDelay)
        {
            unheardFrames = 0;
            Reconnect();
        }

        Span<float> frames = stackalloc float[BufferFrames * 2];
        Span<float> others = stackalloc float[BufferFrames * 2];
        for (var left = bytes / sizeof(float); left > 0; left -= frames.Length)
        {
            var next = frames[..Math.Min(left, frames.Length)];
            Mixer.Main.Mix(next);
            foreach (var mixer in additionalMixers)
            {
                mixer.Mix(others[..next.Length]);
                for (var i = 0; i < next.Length; i++)
                {
                    next[i] += others[i];
                }
            }

            fixed (float* start = next)
            {
                SDL_PutAudioStreamData(wanting, (nint)start, next.Length * sizeof(float));
            }
        }
    }
}
