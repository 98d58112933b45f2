/*
 * Tests the arithmetic that maps a player's level number to a level of the pack once the pack is
 * exhausted.
 */
namespace Lexora.Game.Tests.LevelFlow;

public sealed class LevelLoopTests
{
    /// <summary>
    /// With 100 levels, a round repeats 11 to 100, which is 90 levels, so 101 and 191 both give 11.
    /// A pack of 8 has no level 11 and repeats from 1. An empty pack returns the number unchanged.
    /// </summary>
    [Theory]
    [InlineData(100, 100, 100)]
    [InlineData(100, 101, 11)]
    [InlineData(100, 190, 100)]
    [InlineData(100, 191, 11)]
    [InlineData(8, 9, 1)]
    [InlineData(8, 17, 1)]
    [InlineData(0, 5, 5)]
    public void Levels_repeat_from_level_11_after_the_last_one(int total, int level, int packLevel)
    {
        var loop = new LevelLoop(total, Base: 0, Shift: 0);
        Assert.Equal(
            (packLevel, level > total),
            (loop.IndexOf(level, isStarted: false), loop.IsRepeated(level, isStarted: false))
        );
    }

    /// <summary>
    /// The shift maps 130 to 130 - 29 = 101. Level 180 would be 151, so it repeats: it is 30 past
    /// 150 and gives 11 + 29 = 40. A started level stays at its repeated one, here 30 past the base
    /// of 100.
    /// </summary>
    [Theory]
    [InlineData(150, -29, 130, false, 101)]
    [InlineData(150, -29, 179, false, 150)]
    [InlineData(150, -29, 180, false, 40)]
    [InlineData(150, 0, 130, true, 40)]
    [InlineData(60, 0, 90, true, 40)]
    public void Player_gets_all_new_levels_before_levels_are_repeated(
        int total,
        int shift,
        int level,
        bool isStarted,
        int packLevel
    ) => Assert.Equal(packLevel, new LevelLoop(total, Base: 100, shift).IndexOf(level, isStarted));
}
