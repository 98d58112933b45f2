/*
 * Defines sample popups as templates, each a nested class with a static Build method that returns
 * its finished scene. The list holds the Build methods rather than built scenes, so a popup is
 * created only when its template is used.
 */
namespace Lexora.Bench;

/// <summary>The kinds of popups that there can be, beside those that the game has.</summary>
internal static class PopupSamples
{
    public static IReadOnlyList<PopUpTemplate> All { get; } =
    [
        new(typeof(Message), PopUpType.None, Message.Build),
        new(typeof(Notice), PopUpType.None, Notice.Build),
        new(typeof(News), PopUpType.None, News.Build),
        new(typeof(Medal), PopUpType.None, Medal.Build),
    ];

    private sealed class Message : PopUp
    {
        /// <summary>
        /// Creates the popup before its content, because the button needs the Close method of this
        /// very instance.
        /// </summary>
        public static SceneObject Build()
        {
            var popUp = new Message();
            return popUp.With(Card.Message(
                Emblem.Build("up", Palette.Mint, Palette.Leaf), LocallyKeys.UPDATE_AVAILABLE, LocallyKeys.UPDATE_DESC, LocallyKeys.UPDATE_NOW, popUp.Close));
        }
    }

    private sealed class Notice : PopUp
    {
        /// <summary>
        /// This popup passes no close action to its card, unlike Message and News, and sets a stay
        /// time instead.
        /// </summary>
        protected override float StayTime => 2;

        public static SceneObject Build() => new Notice().With(Card.Build(
            Box.Sized(780, 340), Emblem.Build("tick", Palette.Mint, Palette.Leaf, hasRays: true), Card.Title("Thank you!", 206)));
    }

    private sealed class News : PopUp
    {
        /// <summary>
        /// The corner button calls CloseClicked and the main button calls Close, so the two ways
        /// out can be told apart.
        /// </summary>
        public static SceneObject Build()
        {
            var popUp = new News();
            return popUp.With(Card.Build(
                1100,
                Card.Head(Mode.Normal, 470),
                Pill.Tag(Box.Sized(0, 56, Anchor.Top, 0, -442), "New"),
                Card.Title(LexoraKeys.GLUED_TILES, 590),
                Card.Text(LexoraKeys.GLUED_TILES_DESC, 710),
                Card.CloseButton(popUp.CloseClicked, Coat.Porcelain),
                Card.MainButton(LocallyKeys.CONTINUE, popUp.Close)));
        }
    }

    private sealed class Medal : MedalPopup
    {
        public static SceneObject Build() => new Medal().WithMedal(
            "🎁",
            "Congratulations",
            Gift(96, new(RewardType.Hints, 5)),
            Gift(402, new(RewardType.Coins, 500)),
            Gift(708, new(RewardType.NoAds, 1800)));

        /// <summary>
        /// Gifts are 276 wide and start 306 apart, which leaves gaps of 30. The three span 96 to
        /// 984, with equal margins in a width of 1080.
        /// </summary>
        private static SceneObject Gift(float x, Reward reward) => new("Gift")
        {
            Box.At(x, 1000, 276, 330),
            new Shape(Bodies.Slab(Coat.Porcelain, 44, 12)),
            GiftRewardView.Build(Box.Stretch(bottom: 12), 148, reward),
        };
    }
}
