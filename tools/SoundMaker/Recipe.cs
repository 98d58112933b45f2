namespace Lexora.SoundMaker;

/// <summary>One sound of the game: what is played, how fast and in which room.</summary>
public sealed record Recipe
{
    /// <summary>Seconds a step lasts.</summary>
    public double Step { get; init; } = 0.1;
    public string Room { get; init; } = "near";

    /// <summary>How often it is played anew, each time a little differently, as a hand would.</summary>
    public int Takes { get; init; } = 1;
    public bool Loops { get; init; }

    /// <summary>Decibels above all others, for the few sounds that are more than they.</summary>
    public double Louder { get; init; }
    public required string[] Score { get; init; }

    public Stereo Play(Kit kit, int take)
    {
        var (strokes, steps) = SoundMaker.Score.Read(Score);
        var room = kit.Rooms[Room];
        var seconds = Loops
            ? steps * Step
            : room.Seconds
                + strokes.Max(stroke =>
                    stroke.Step * Step + stroke.Hertz.Max(kit.Instruments[stroke.Instrument].GetDuration) * 1.2
                );
        var players = strokes
            .GroupBy(stroke => stroke.Instrument)
            .AsParallel()
            .AsOrdered()
            .Select(part =>
            {
                var instrument = kit.Instruments[part.Key];
                var hand = new Random(take);
                var player = new Stereo(Stereo.Frames(seconds), Loops);
                foreach (var stroke in part)
                {
                    // No hand keeps time exactly: up to 12 ms late in music, a tenth of a step in a short effect.
                    var start = stroke.Step * Step + hand.NextDouble() * Math.Min(0.012, Step / 10);
                    foreach (var hertz in stroke.Hertz)
                    {
                        instrument.Play(player, Stereo.Frames(start), hertz, stroke.Level, hand);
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

        room.Fill(players[0]);
        return players[0];
    }
}
