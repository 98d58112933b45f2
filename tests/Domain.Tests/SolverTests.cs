using System.Text.Json;
using Lexora.LevelCompiler.Playing;
using static Lexora.Domain.Tests.TestWords;

namespace Lexora.Domain.Tests;

public class SolverTests
{
    private static Level Level(string size, string words, string layout) =>
        new()
        {
            gridSize = size,
            wordsRaw = JsonSerializer.Serialize(Words(words), Gameplay.Models.Level.Json),
            layoutsRaw = $$"""[{"name":"init","l":[{{layout}}]}]""",
        };

    [Fact]
    public void Solver_returns_the_number_of_moves_that_a_simple_level_needs()
    {
        Assert.Equal(1, Solver.Moves(Level("2x2", "A1 A2 B1 B2", "0,2,1,3"), 0));
        Assert.Equal(2, Solver.Moves(Level("3x3", "A1 A2 A3 B1 B2 B3 C1 C2 C3", "0,1,3,4,5,6,7,8,2"), 0));
        // The first move completes the picture. Two more moves complete the other rows.
        Assert.Equal(3, Solver.Moves(Level("2x3", "A1 A2 B1 B2 P1* P2* P:C C2", "4,0,5,2,1,3,6,7"), 0));
    }

    [Fact]
    public void Solver_can_solve_a_level_with_a_locked_word()
    {
        var level = Level("2x2", "A1 A2 B1 B2", "0,2,3,1");
        level.screwdriverRaw = """[{"p":[0],"s":[2]}]""";

        Assert.Equal(1, Solver.Moves(level, 0));
        Assert.False(Solver.HasDeadEnd(level, 0));
    }

    [Fact]
    public void Solver_finds_no_solution_if_locked_words_block_each_other()
    {
        var level = Level("2x2", "A1 A2 B1 B2", "0,2,3,1");
        level.screwdriverRaw = """[{"p":[0,2],"s":[3,1]}]""";

        Assert.Null(Solver.Moves(level, 0));
    }

    [Fact]
    public void Solver_detects_that_locked_words_in_two_rows_can_cause_a_dead_end()
    {
        // Only the top row has no planks. The screwdrivers are on words of B. If the player completes C in the top row,
        // there is no row left for B, so the planks can never be removed.
        var level = Level("2x3", "A1 A2 B1 B2 C1 C2", "0,4,1,2,3,5");
        level.screwdriverRaw = """[{"p":[0,1],"s":[2,3]}]""";

        Assert.Equal(2, Solver.Moves(level, 0));
        Assert.True(Solver.HasDeadEnd(level, 0));
    }

    [Fact]
    public void Solver_can_complete_a_row_with_a_glued_pair_without_moving_the_pair()
    {
        var level = Level("2x3", "A1 A2 B1 B2 C1 C2", "0,4,2,5,1,3");
        level.gluedRaw = """[{"l":[{"g":[0,2]}]}]""";

        Assert.Equal(2, Solver.Moves(level, 0));
        Assert.False(Solver.HasDeadEnd(level, 0));
    }
}
