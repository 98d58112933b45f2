/*
 * Shows the lobby's entry to the bonus levels and keeps it in step with the bonus level service.
 * While the component is enabled, state changes of the service go to Show, which decides whether
 * the button is visible and leaves text, icon and clickability to Apply. Apply also stores the
 * state, which OnClick checks before it starts a level.
 */
namespace Lexora.UI;

/// <summary>
/// The lobby's button for bonus levels. Hidden until the bonus levels have been loaded, and after the last one.
/// </summary>
public sealed class RemoteBonusLevelButton : Component
{
    public const float Height = 116;

    private static readonly TextStyle Words = TextStyles.Button(SurfaceStyle.Porcelain, 0.92f * Height);
    /// <summary>
    /// Copies Words and so must stay declared after it, because static fields are initialized in
    /// textual order.
    /// </summary>
    private static readonly TextStyle LockedTextStyle = Words with
    {
        Size = 34,
        MaxLines = 2,
        LineHeight = 1.1f,
        Fill = SurfaceStyle.Disabled.Text,
    };

    private readonly Picture icon = new() { Tint = SurfaceStyle.Disabled.Text };
    private readonly Label label = new("", Words);
    private readonly LocallyAlphaNumericText text = new();
    private readonly SceneObject button;
    private IBonusLevelService? service;
    private BonusLevelState? state;

    private RemoteBonusLevelButton()
    {
        var textObject = new SceneObject("Text") { Box.Square(0), label, text };
        button = Button.Build(
            Box.Stretch(),
            SurfaceStyle.Porcelain,
            OnClick,
            new SceneObject("Row")
            {
                new Line
                {
                    Text = textObject,
                    Spacing = 20,
                    Padding = new(32, 0, 32, 0),
                },
                new SceneObject("Icon") { Box.Square(58), icon },
                textObject,
            }
        );
    }

    public static SceneObject Build(Box box)
    {
        var view = new RemoteBonusLevelButton();
        // The view sits beside the button and not inside it, so hiding the button does not disable
        // the component that has to show it again.
        return new("Bonus level") { box, view, view.button };
    }

    protected override void OnEnabled()
    {
        service = ServicesController.Instance.BonusLevelService;
        Subscribe(Show, on => service?.OnStateChanged += on, off => service?.OnStateChanged -= off);
        // Draws the state that already holds, without waiting for the next change.
        Show(service?.GetState());
    }

    protected override void OnDisabled() => service = null;

    private void Show(BonusLevelState? newState)
    {
        button.Active =
            service is { IsInitialized: true } && service.GetNextBonusLevel(SaveManager.CurrentLevel) != null;
        Apply(newState);
    }

    /// <summary>
    /// Shows that a bonus level can be played, at which main level it is unlocked, or that there is none.
    /// </summary>
    public void Apply(BonusLevelState? newState)
    {
        state = newState;
        var isPlayable = state is { IsPlayable: true };
        button.Get<Button>()!.Interactable = isPlayable;
        icon.Name = isPlayable ? "play" : "lock";
        label.Style = isPlayable ? Words : LockedTextStyle;
        // Playable is tested first. A state that is available but not playable, with UnlockLevel
        // 20, gives the locked text with 20, while a null state gives the unavailable text with 0.
        var key =
            isPlayable ? LexoraKeys.BONUS_LEVEL_PLAY
            : state is { IsAvailable: true } ? LexoraKeys.BONUS_LEVEL_LOCKED
            : LexoraKeys.BONUS_LEVEL_UNAVAILABLE;
        text.SetTextByKeyInt(key, state?.UnlockLevel ?? 0);
    }

    private void OnClick()
    {
        if (state is { IsPlayable: true } && PlayButton.CanStartLevel())
        {
            PlayButton.StartBonusLevel();
        }
    }
}
