/*
 * Tests when a click on the hint button uses up a hint and when it is refused. The constructor
 * adds the manager and the button to the stage, then loads a board with two categories of four
 * words and begins play. Tests set the number of hints, tap the button and compare the counters in
 * SaveManager.
 */
namespace Lexora.Game.Tests.Board.Hints;

public sealed class HintButtonTests : BoardTest
{
    public HintButtonTests()
    {
        Stage.Root.Add(
            new SceneObject("Row below the board")
            {
                Box.At(32, 1506, 1016, 136),
                new HintsManager(),
                HintButton.Build(),
            }
        );
        LoadBoard("A1 B1 A2 B2 / B3 A3 B4 A4");
        BeginPlay();
    }

    private HintButton Button => Stage.FindAll<HintButton>().Single();

    [Fact]
    public void Double_click_on_the_hint_button_uses_only_one_hint()
    {
        HintsManager.Instance.SetHints(2, "TutorialGift");
        Record<HintUsedEvent>(static _ => "used");
        Tap();
        Run(0.3);
        Tap();
        Assert.Equal(1, SaveManager.Hints);

        // The first of these taps uses the last hint. The other two find none left and must change
        // neither the counters nor the events.
        for (var tap = 0; tap < 3; tap++)
        {
            Run(1);
            Tap();
        }

        Assert.Equal(["used", "used"], Received);
        Assert.Equal(
            (0, 2, 2),
            (SaveManager.Hints, SaveManager.HintUsed, SaveManager.GetHintUsedInLevel(GameType.MainGame))
        );
    }

    [Fact]
    public void Hint_without_a_new_word_is_not_charged_and_the_player_sees_why()
    {
        Stage.Root.Add(Button.NoHintsTooltip);
        HintsManager.Instance.SetHints(9, "TutorialGift");
        // Each hint shows two words, so four hints show all eight words of the board and leave 5
        // of the 9 hints. The fifth tap has nothing new to show.
        for (var tap = 0; tap < 4; tap++)
        {
            Tap();
            Run(1);
        }

        Assert.Equal(5, SaveManager.Hints);
        var tooltip = Button.NoHintsTooltip.Get<TooltipController>()!;
        Assert.False(tooltip.IsVisible);
        Tap();
        Run(0.5);
        Assert.Equal((5, true), (SaveManager.Hints, tooltip.IsVisible));
        Assert.Equal(LexoraKeys.NO_NEW_HINT, Button.NoHintsTooltip.Find<Caption>()!.Words);
    }

    [Fact]
    public void Hint_button_ignores_clicks_while_a_category_is_revealed()
    {
        LoadBoard("A1 A2 B1 / B2 C1 A3 / C2 B3 C3");
        Run(2);
        HintsManager.Instance.SetHints(2, "TutorialGift");
        // This drag completes the first row with A1 A2 A3, and its reveal blocks input.
        Drag("A3", onto: "B1");
        Assert.False(GameManager.AcceptInput);
        Tap();
        // A refused click moves the button sideways for a moment. It must be back in place 0.4
        // seconds later.
        Assert.NotEqual(0, Button.Box.Offset.X);
        Run(0.4);
        Assert.Equal(0, Button.Box.Offset.X, 0.01f);
        WaitForAnimations();
        Run(0.2);
        Assert.Equal(2, SaveManager.Hints);
        Tap();
        Assert.Equal(1, SaveManager.Hints);
    }

    [Fact]
    public void Hints_in_a_purchased_shop_item_are_added_to_the_players_hints()
    {
        var item = new ShopItemConfig
        {
            rewards =
            [
                new() { type = ShopRewardType.NoAds, value = 9 },
                new() { type = ShopRewardType.Hints, value = 5 },
            ],
        };
        EventManager.Instance.Notify(new ItemPurchasedEvent(item, PurchaseContext.Shop));
        Assert.Equal(5, SaveManager.Hints);
    }

    [Fact]
    public void Hint_button_is_hidden_before_its_unlock_level()
    {
        SaveManager.CurrentLevel = 1;
        HintsManager.Instance.SetHints(3, "TutorialGift");
        Run(0.2);
        Tap();
        Assert.Equal(3, SaveManager.Hints);
    }

    private void Tap() => Tap(Button.Box.CanvasPosition);
}
