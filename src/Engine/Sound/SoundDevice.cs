using System.Collections.Immutable;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Lexora.Engine;

/// <summary>
/// Plays <see cref="Mixer.Main"/> and additional mixers on the speakers. Without speakers, sounds still run to their
/// end.
/// </summary>
public static unsafe class SoundDevice
{
    /// <summary>
    /// Frames per buffer. Two such buffers keep the delay between touch and sound within 50 ms. Smaller buffers would
    /// wake an otherwise idle machine too often.
    /// </summary>
    private const int BufferFrames = 1024;

    /// <summary>
    /// Frames of silence after which the device is closed. An open device wakes the CPU about forty times a second,
    /// even if it only plays silence. The next sound opens the device again.
    /// </summary>
    private const int SilenceTimeout = 10 * Mixer.Rate;

    private const string Alsa = "alsa";

    /// <summary>SDL's dummy driver: sounds run to their end without being heard.</summary>
    private const string DummyDriver = "dummy";

    /// <summary>
    /// Min and max delay before the next attempt to open an audio device after none was found, in audio frames. The
    /// delay doubles after each failed attempt.
    /// </summary>
    private const int MinRetryDelay = 2 * Mixer.Rate;
    private const int MaxRetryDelay = 64 * Mixer.Rate;

    /// <summary>
    /// The audio drivers to try. SDL's PulseAudio driver ends the program if there is no output, so PulseAudio is used
    /// through ALSA.
    /// </summary>
    private static readonly string?[] Drivers = OperatingSystem.IsLinux() ? ["pipewire", Alsa] : [null];

    /// <summary>
    /// Milliseconds without a request for sound after which the device is considered dead. SDL doesn't report when
    /// PipeWire stops.
    /// </summary>
    private const int WatchdogTimeout = 3000;

    /// <summary>Maximum time in milliseconds that closing the window waits for the device.</summary>
    private const int CloseTimeout = 1000;

    private static readonly Lock deviceLock = new();
    private static readonly Timer watchdog = new(static _ => Reconnect());
    private static SDL_AudioStream* stream;
    private static bool isRequested;
    private static int silentFrames;
    private static int unheardFrames;
    private static int retryDelay;
    private static ImmutableArray<Mixer> additionalMixers = [];

    internal static bool IsOpen => stream != null;

    private static bool IsSilent => Mixer.Main.IsSilent && additionalMixers.IsEmpty;

    /// <summary>
    /// Plays all sounds until the window is closed. The device opens on another thread, because that takes many seconds
    /// if the sound service hangs. Returns false if there is no window.
    /// </summary>
    public static bool Open()
    {
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) == 0)
        {
            return false;
        }

        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, $"{BufferFrames}");
        Mixer.Main.PlaybackRequested += EnsureOpen;
        isRequested = true;
        EnsureOpen();
        return true;
    }

    /// <summary>
    /// Stops all playback. Returns false if the device is still in use because the sound service doesn't respond.
    /// </summary>
    internal static bool Close()
    {
        Mixer.Main.PlaybackRequested -= EnsureOpen;
        isRequested = false;
        if (!deviceLock.TryEnter(CloseTimeout))
        {
            return false;
        }

        CloseStream();
        deviceLock.Exit();
        return true;
    }

    /// <summary>Also plays an additional mixer, until it is removed.</summary>
    public static void Add(Mixer mixer)
    {
        ImmutableInterlocked.Update(ref additionalMixers, static (all, added) => all.Add(added), mixer);
        EnsureOpen();
    }

    public static void Remove(Mixer mixer) =>
        ImmutableInterlocked.Update(ref additionalMixers, static (all, removed) => all.Remove(removed), mixer);

    /// <summary>
    /// Opens the device if it was closed, and keeps it open. Call this when a sound may follow soon. Otherwise the sound
    /// would be late, because opening the device takes some time.
    /// </summary>
    public static void Prepare()
    {
        silentFrames = 0;
        EnsureOpen();
    }

    /// <summary>
    /// Opens the device if it is closed. This happens on another thread, so that playing a sound doesn't wait for it.
    /// </summary>
    private static void EnsureOpen()
    {
        if (isRequested && stream == null)
        {
            ThreadPool.QueueUserWorkItem(static _ => OpenStream());
        }
    }

    /// <summary>
    /// Called when a device was removed or may have become available. Reconnects, because the connection to the sound
    /// service may be dead.
    /// </summary>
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

        // Reopen the device if a sound has started while it was closing.
        if (!IsSilent)
        {
            EnsureOpen();
        }
    }

    private static void OpenStream()
    {
        lock (deviceLock)
        {
            if (!isRequested || stream != null)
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

            unheardFrames = 0;
            retryDelay = Math.Clamp(2 * retryDelay, MinRetryDelay, MaxRetryDelay);
            TryOpen(DummyDriver);
        }
    }

    private static void CloseStream()
    {
        SDL_DestroyAudioStream(stream);
        stream = null;
        watchdog.Change(Timeout.Infinite, Timeout.Infinite);
    }

    private static bool TryOpen(string? driver)
    {
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, driver);
        if (driver != Alsa || !NativeLibrary.TryLoad("libasound.so.2", out var library))
        {
            return TryOpen();
        }

        // Turn off ALSA's error messages. Without speakers, it would keep writing them to the player's terminal.
        if (NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var setErrorHandler))
        {
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)setErrorHandler)(&IgnoreAlsaError);
        }

        // Free the library here, so that it is unloaded when SDL closes its audio system. ALSA only searches for a
        // sound service when its library is loaded, so the next attempt then searches again.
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

    /// <summary>Discards ALSA's error messages, because SDL reports errors itself.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void IgnoreAlsaError() { }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Feed(nint context, SDL_AudioStream* target, int bytes, int total)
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
                SDL_PutAudioStreamData(target, (nint)start, next.Length * sizeof(float));
            }
        }
    }
}
