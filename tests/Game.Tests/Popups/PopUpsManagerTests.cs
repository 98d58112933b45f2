/*
 * Checks which instance PopUpsManager returns when a popup is requested by type, name or class: an
 * open one, a pooled one, a new one or none. The scene holds nothing but the popup canvas, and the
 * constructor sets up the language before a test opens anything. Close puts the popups back into a
 * closed state, so that a test can go on to check their reuse.
 */
namespace Lexora.Game.Tests.Popups;

public sealed class PopUpsManagerTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly TestGame game = new(new("Popups") { PopUpsCanvas.Build() });

    /// <summary>The popups need the settings of the language, but no texts.</summary>
    public PopUpsManagerTests() =>
        Locally.Init(
            new() { LocallyLanguageDataList = [new(Locally.DefaultLanguage, "English")] },
            new LocalizationCollection()
        );

    [Fact]
    public void Popup_that_is_already_open_is_not_opened_a_second_time()
    {
        var first = game.Open(PopUpType.Pause);
        Assert.Null(PopUpsManager.ShowPopUp(PopUpType.Pause));
        Assert.Null(PopUpsManager.ShowPopUp(PopUpType.Pause, forceNew: true));
        // By type, an open popup gives null even with forceNew. By name, forceNew creates a second
        // instance beside the first.
        Assert.NotSame(first, PopUpsManager.ShowPopUp("Pause", forceNew: true));

        Close();
        Assert.Equal(2, PopUpsManager.GetPopUps(PopUpType.Pause).Count());
        var order = PopUpsManager.ShowPopUp(PopUpType.WrongLevel);
        // Both pause popups are closed now, and the older one is reused. It has to move above the
        // popup shown just before, or it would open behind it.
        Assert.Same(first, PopUpsManager.ShowPopUp(PopUpType.Pause));
        Assert.True(first.Object.SiblingIndex > order!.Object.SiblingIndex);
        Assert.Same(first, PopUpsManager.CurrentPopUp);
    }

    [Fact]
    public void Opening_a_popup_by_class_returns_the_one_that_is_already_open()
    {
        var shown = 0;
        void Count() => shown++;
        PopUpsManager.OnPopupShow += Count;
        var open = game.Open<WrongLevelPopup>();
        Assert.Same(open, PopUpsManager.ShowPopUp<WrongLevelPopup>());
        Close();
        // The predicate rejects the pooled instance, so a new one is created. The event counts 2:
        // the first opening and this one, but not the request that returned the open popup.
        Assert.NotSame(open, PopUpsManager.ShowPopUp<WrongLevelPopup>(poolPredicate: static _ => false));
        PopUpsManager.OnPopupShow -= Count;
        Assert.Equal(2, shown);
    }

    [Fact]
    [ExpectedErrors("NoPopUp found")]
    public void Opening_a_popup_without_a_template_fails()
    {
        game.Open(PopUpType.Pause);
        Assert.Null(PopUpsManager.ShowPopUp(PopUpType.None));
        Assert.Null(PopUpsManager.ShowPopUp(PopUpType.None, forceNew: true));
        Assert.Null(PopUpsManager.ShowPopUp("Nothing"));
        Assert.Null(PopUpsManager.ShowPopUp<WrongLevelPopup>(newPredicate: static _ => false));
        // All four requests give null, but just three errors are expected in the log. No popup
        // counts as open afterwards, although the pause popup was opened first.
        Assert.False(PopUpsManager.IsAnyOpen(out _));
        Assert.Equal(3, game.Errors.Count(static error => error.StartsWith("NoPopUp found, of ")));
    }

    [Fact]
    public void Every_popup_class_has_a_template()
    {
        // Finds the concrete popup classes by reflection, so a new class without a template fails
        // here. InfoPopUp is exempt, and the popups declared in the tests belong to another
        // assembly.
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
    public void Popup_opened_with_layer_order_zero_is_placed_below_all_other_popups()
    {
        game.Open(PopUpType.WrongLevel);
        // Opened last, yet it gets sibling index 0 and thereby lies behind the popup that was
        // there before.
        var lowest = PopUpsManager.ShowPopUp(PopUpType.Pause, orderInLayer: 0)!;
        Assert.Equal((0, 0), (lowest.Object.SiblingIndex, lowest.Order));
    }

    [Fact]
    public void Several_info_messages_can_be_open_at_once_without_blocking_the_game()
    {
        var messages = new[]
        {
            PopUpsManager.ShowInfoPopUp("Title", "First", "Fine")!,
            PopUpsManager.ShowInfoPopUp("Second", "Fine")!,
        };
        game.Wait(0.4);
        Assert.Equal(["Title", "First", "Fine", "Second", "Fine"], game.Texts);
        // Info messages are left out of both queries, so code that waits for open popups doesn't
        // wait for them.
        Assert.False(PopUpsManager.PopUpOpen || PopUpsManager.IsOpen<InfoPopUp>());

        // The key and the tap together close one message, the second, which lies on top. It is
        // destroyed and not kept for reuse.
        game.Screen.PressBack();
        game.Tap("Fine");
        game.Wait(0.3);
        Assert.Equal([false, true], messages.Select(static message => message.IsDestroyed));
    }

    [Fact]
    [ExpectedErrors("No PopUpsCanvas found")]
    public void New_scene_starts_without_the_popups_of_the_previous_one()
    {
        var old = game.Open(PopUpType.Pause);
        // The manager is static and outlives the scene, so it has to forget the old popups and
        // create a new instance on the new canvas.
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
    public void Popup_type_can_be_found_by_a_part_of_its_name(string name, PopUpType type) =>
        Assert.Equal(type, PopUpUtils.ToPopUpType(name));

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }

    /// <summary>
    /// Closes the popups of the stage and waits until their closing animation is over, as a popup
    /// that is still closing can't be shown again.
    /// </summary>
    private void Close()
    {
        foreach (var popUp in game.Screen.Stage.FindAll<PopUp>())
        {
            popUp.Close();
        }

        game.Wait(0.3);
    }
}
