namespace Lexora.Game.Tests.Popups;

public sealed class PopUpsManagerTests : IDisposable
{
    private readonly OwnFiles files = new();
    private readonly PlayedGame game = new(new("Popups") { PopUpsCanvas.Build() });

    [Fact]
    public void A_type_opens_once_at_a_time_and_then_the_same_popup_again()
    {
        var first = game.Open(PopUpType.Pause);
        Assert.Null(PopUpsManager.ShowPopUp(PopUpType.Pause));
        Assert.Null(PopUpsManager.ShowPopUp(PopUpType.Pause, forceNew: true));
        Assert.NotSame(first, PopUpsManager.ShowPopUp("Pause", forceNew: true));

        Close();
        Assert.Equal(2, PopUpsManager.GetPopUps(PopUpType.Pause).Count());
        var order = PopUpsManager.ShowPopUp(PopUpType.WrongLevel);
        Assert.Same(first, PopUpsManager.ShowPopUp(PopUpType.Pause));
        Assert.True(first.Object.SiblingIndex > order!.Object.SiblingIndex);
        Assert.Same(first, PopUpsManager.CurrentPopUp);
    }

    [Fact]
    public void A_class_gives_the_popup_that_is_open_already()
    {
        var shown = 0;
        void Count() => shown++;
        PopUpsManager.OnPopupShow += Count;
        var open = game.Open<WrongLevelPopup>();
        Assert.Same(open, PopUpsManager.ShowPopUp<WrongLevelPopup>());
        Close();
        Assert.NotSame(open, PopUpsManager.ShowPopUp<WrongLevelPopup>(poolPredicate: static _ => false));
        PopUpsManager.OnPopupShow -= Count;
        Assert.Equal(2, shown);
    }

    [Fact]
    public void What_has_no_template_is_refused()
    {
        game.Open(PopUpType.Pause);
        Assert.Null(PopUpsManager.ShowPopUp(PopUpType.None));
        Assert.Null(PopUpsManager.ShowPopUp(PopUpType.None, forceNew: true));
        Assert.Null(PopUpsManager.ShowPopUp("Nothing"));
        Assert.Null(PopUpsManager.ShowPopUp<WrongLevelPopup>(newPredicate: static _ => false));
        Assert.False(PopUpsManager.IsAnyOpen(out _));
        Assert.Equal(3, game.Errors.Count(static error => error.StartsWith("NoPopUp found, of ")));
    }

    [Fact]
    public void Every_popup_can_be_opened()
    {
        var popUps = typeof(PopUpsManager)
            .Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(PopUp)) && !type.IsAbstract);
        Assert.Empty(
            popUps.Except([
                typeof(InfoPopUp),
                .. PopUpsManager.CachedPopUpPrefabs.Select(static template => template.Class),
            ])
        );
    }

    [Fact]
    public void A_popup_takes_the_place_that_it_is_given()
    {
        game.Open(PopUpType.WrongLevel);
        var behind = PopUpsManager.ShowPopUp(PopUpType.Pause, orderInLayer: 0)!;
        Assert.Equal((0, 0), (behind.Object.SiblingIndex, behind.Order));
    }

    [Fact]
    public void Messages_come_beside_each_other_hold_nobody_up_and_go_for_good()
    {
        var messages = new[]
        {
            PopUpsManager.ShowInfoPopUp("Title", "First", "Fine")!,
            PopUpsManager.ShowInfoPopUp("Second", "Fine")!,
        };
        game.Wait(0.4);
        Assert.Equal(["Title", "First", "Fine", "Second", "Fine"], game.Texts);
        Assert.False(PopUpsManager.PopUpOpen || PopUpsManager.IsOpen<InfoPopUp>());

        game.Screen.PressBack();
        game.Tap("Fine");
        game.Wait(0.3);
        Assert.Equal([false, true], messages.Select(static message => message.IsDestroyed));
    }

    [Fact]
    public void Another_scene_has_popups_of_its_own()
    {
        var old = game.Open(PopUpType.Pause);
        game.Screen.Stage.Open(new("Next") { PopUpsCanvas.Build() });
        Assert.False(PopUpsManager.PopUpOpen || PopUpsManager.IsAnyOpen(out _));
        Assert.NotSame(old, game.Open(PopUpType.Pause));

        game.Screen.Stage.Open(new("Without canvas"));
        Assert.Null(PopUpsManager.ShowPopUp(PopUpType.Pause));
        Assert.Contains(game.Errors, static error => error.Contains("No PopUpsCanvas"));
    }

    [Theory]
    [InlineData("Pause", PopUpType.Pause)]
    [InlineData("Gift", PopUpType.ProgressBarGift)]
    [InlineData("Nothing", PopUpType.None)]
    public void A_part_of_its_name_leads_to_a_type(string name, PopUpType type) =>
        Assert.Equal(type, PopUpUtils.ToPopUpType(name));

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }

    private void Close()
    {
        foreach (var popUp in game.Screen.Stage.FindAll<PopUp>())
        {
            popUp.Close();
        }

        game.Wait(0.3);
    }
}
