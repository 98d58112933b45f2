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

    private static SDL_AudioStream* stream;
    private static ImmutableArray<Mixer> beside = [];

    /// <summary>
    /// Opens the system's sound until the program ends. That takes a moment, so show the first picture before. False
    /// without a window: there is nobody to hear it.
    /// </summary>
    public static bool Open()
    {
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) == 0)
        {
            return false;
        }

        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, $"{BufferFrames}");
        if (stream == null && !TryOpen())
        {
            Log.Warning($"[SoundDevice] No sound: {SDL_GetError()}");
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "dummy");
            TryOpen();
        }

        return true;
    }

    /// <summary>Lets a mixer of its own be heard too, until it is removed.</summary>
    public static void Add(Mixer mixer) => ImmutableInterlocked.Update(ref beside, static (all, added) => all.Add(added), mixer);

    public static void Remove(Mixer mixer) => ImmutableInterlocked.Update(ref beside, static (all, removed) => all.Remove(removed), mixer);

    private static bool TryOpen()
    {
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Mixer.Rate };
        stream = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)
            ? SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Feed, 0)
            : null;
        return stream != null && SDL_ResumeAudioStreamDevice(stream);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Feed(nint context, SDL_AudioStream* wanting, int bytes, int total)
    {
        Span<float> frames = stackalloc float[BufferFrames * 2];
        Span<float> others = stackalloc float[BufferFrames * 2];
        for (var left = bytes / sizeof(float); left > 0; left -= frames.Length)
        {
            var next = frames[..Math.Min(left, frames.Length)];
            Mixer.Main.Mix(next);
            foreach (var mixer in beside)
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
