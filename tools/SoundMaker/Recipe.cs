namespace Lexora.SoundMaker;

/// <summary>The recipe for one of the game's sounds: its notes, tempo and reverb.</summary>
public sealed record Recipe
{
    /// <summary>Duration of a step of the <see cref="Score"/> in seconds.</summary>
    public double Step { get; init; } = 0.1;
    public string Room { get; init; } = "near";

    /// <summary>Number of variants, which differ slightly in timing, pitch and loudness.</summary>
    public int Takes { get; init; } = 1;

    /// <summary>Cents by which each variant is higher than the one before. The middle one has the notes of the score.</summary>
    public double Spread { get; init; }
    public bool Loops { get; init; }

    /// <summary>Decibels above the target loudness, for sounds that should stand out.</summary>
    public double Louder { get; init; }
    public required string[] Score { get; init; }

    public Stereo Play(Kit kit, int take)
    {
        var (strokes, steps) = SoundMaker.Score.Read(Score);
        var room = kit.Rooms[Room];
        var pitch = Math.Pow(2, Spread * (take - (Takes + 1) / 2.0) / 1200);
        var seconds = Loops
            ? steps * Step
            : room.Seconds
                + strokes.Max(stroke =>
                    stroke.Step * Step + stroke.Hertz.Max(kit.Find(stroke.Instrument).GetDuration) * 1.2
                );
        var players = strokes
            .GroupBy(stroke => stroke.Instrument)
            .AsParallel()
            .AsOrdered()
            .Select(part =>
            {
                var instrument = kit.Find(part.Key);
                var random = new Random(take);
                var player = new Stereo(Stereo.Frames(seconds), Loops);
                foreach (var stroke in part)
                {
                    // Vary the timing as a human player would: up to 12 ms late in music, up to a tenth of a step in
                    // short effects.
                    var start = stroke.Step * Step + random.NextDouble() * Math.Min(0.012, Step / 10);
                    foreach (var hertz in stroke.Hertz)
                    {
                        instrument.Play(player, Stereo.Frames(start), hertz * pitch, stroke.Level, random, kit.Font);
                        start += instrument.Strum;
                    }
                }

                return player;
            })
            .ToArray();
        foreach (var player in players[1..])
        {
            players[0].Add(player);
        }

        room.AddReverb(players[0]);
        return players[0];
    }
}
