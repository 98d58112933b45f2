using static Lexora.Engine.Condition;

namespace Lexora.DailyChallenge;

/// <summary>The trophy of a month: a vase, which is locked and unglazed until the month is completed.</summary>
public sealed class DailyChallengeTrophyView : Component
{
    private const string Dip = "Dip";

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [Dip],
        States =
        [
            new("Rest"),
            new(Dip)
            {
                When = { On(Dip) },
                Clip = new(0.9f)
                {
                    Track.Keyframes(Channel.Scale, (0, 1), (0.3f, 0.8f), (0.6f, 1.15f), (0.9f, 1)),
                    { 0.3f, nameof(ShowAsCompleted) },
                    { 0.9f, nameof(Finish) },
                },
                Next = "Rest",
            },
        ],
    };

    /// <summary>Pictures of the completed trophies. Consecutive months have different ones.</summary>
    private static readonly string[] collectibleTrophies = ["vase honey", "vase lagoon", "vase rose", "vase iris"];

    private readonly Animator _animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly Picture vase = new("vase");
    private readonly SceneObject lockedTrophySectionGO;
    private int month;

    private DailyChallengeTrophyView(float size) =>
        lockedTrophySectionGO = new("Lock")
        {
            Box.Square(0.3f * size, x: 0.24f * size, y: -0.35f * size),
            new Shape(Bodies.Flat(Palette.Paper)),
            new SceneObject("Sign") { Box.Square(0.19f * size), new Picture("lock", Palette.Ink) },
        };

    public static string GetPictureName(int month) => collectibleTrophies[month % collectibleTrophies.Length];

    public static SceneObject Build(Box box)
    {
        var view = new DailyChallengeTrophyView(box.Size.Y);
        return new("Vase") { box, view, view._animator, view.vase, view.lockedTrophySectionGO };
    }

    public void Initialize(int month, bool isCompleted)
    {
        this.month = month;
        vase.Name = isCompleted ? GetPictureName(month) : "vase";
        lockedTrophySectionGO.Active = !isCompleted;
    }

    /// <summary>
    /// Plays the animation in which the vase is glazed. Called when all days of the month are completed.
    /// </summary>
    public void Complete() => _animator.Trigger(Dip);

    private void ShowAsCompleted() => Initialize(month, isCompleted: true);

    private void Finish() => DailyChallengeManager.Instance.IsTrophyAnimationPending = false;
}
