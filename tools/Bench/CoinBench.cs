namespace Lexora.Bench;

/// <summary>What a frame costs while a hundred coins fly to their counter.</summary>
internal static class CoinBench
{
    private const int Coins = 100;
    private const int Frames = 60;

    public static void Run()
    {
        using var game = new HeadlessGame(1080, 1920);
        var counter = new SceneObject("Counter") { Box.At(840, 40, 208, 112), new Shape(Bodies.Card(Mode.Normal)) };
        var coins = new Particles { Picture = "coin", Life = 2, Speed = new(600, 1200), Target = counter.Box };
        game.Stage.Root.Add(BoardSample.Scenery(Mode.Normal));
        game.Stage.Root.Add(counter);
        game.Stage.Root.Add(new SceneObject("Coins") { Box.Square(100), coins });
        game.Wait();

        coins.Emit(Coins);
        game.Wait(0.2);
        var spent = Figure.Cost(() => game.Wait(Frames / 60.0));
        Figure.Print($"{Coins} coins flying at 1080 x 1920", spent / Frames, "ms of processor time a frame", 2);
    }
}
