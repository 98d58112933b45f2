/*
 * Checks the text and the animation state of the category counter after an update.
 */
namespace Lexora.Game.Tests.Board.Categories;

public sealed class CategoryStatusTests : StageTest
{
    /// <summary>
    /// The text counts found categories: 2 left of 6 gives "4/6". With none left, a new find plays
    /// "Completed" instead of "Added"; without a new find, the counter stays "Idle".
    /// </summary>
    [Theory]
    [InlineData(2, true, "4/6", "Added")]
    [InlineData(0, true, "6/6", "Completed")]
    [InlineData(2, false, "4/6", "Idle")]
    public void Category_counter_shows_and_animates_the_number_of_found_categories(
        int left,
        bool isNew,
        string expected,
        string state
    )
    {
        var counter = CategoryStatusUI.Build();
        Stage.Root.Add(counter);

        counter.Get<CategoryStatusUI>()!.UpdateCategoryStatus(left, 6, isNew);
        Run();

        Assert.Equal(
            (expected, state),
            (counter.Get<CategoryStatusUI>()!.statusText.text, counter.Get<Animator>()!.CurrentState)
        );
    }
}
