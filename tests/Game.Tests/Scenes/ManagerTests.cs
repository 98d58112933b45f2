using Lexora.Gameplay;
using Lexora.Managers;
using Lexora.Observer;
using Lexora.Scenes;
using OrreryGames.Utils;

namespace Lexora.Game.Tests.Scenes;

public sealed class ManagerTests : IDisposable
{
    private readonly OwnFiles files = new();

    /// <summary>One that is only made when somebody asks for it lacks its values, and hears of events too late.</summary>
    [Fact]
    public void Every_manager_stands_in_the_list_of_its_scene()
    {
        using var game = new PlayedGame();
        game.Win();
        game.Open(8);
        HintsManager.Instance.SetHints(1, "Gift");
        WordManager.Instance.ShowHint();
        game.Paint(WordManager.Instance.BoardModel!.AllCategories[0]);
        game.Rest();
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
        game.Rest();

        var listed = new[] { BootScene.Build(), GameplayScene.Build() }
            .SelectMany(static scene => scene).SelectMany(static root => root.FindAll<IOnlyOne>(includeInactive: true));
        var living = game.Screen.Stage.FindAll<IOnlyOne>(includeInactive: true);
        Assert.Equal("", string.Join(", ", Names(living).Except(Names(listed))));

        static IEnumerable<string> Names(IEnumerable<IOnlyOne> managers) => managers.Select(static manager => manager.GetType().Name);
    }

    public void Dispose() => files.Dispose();
}
