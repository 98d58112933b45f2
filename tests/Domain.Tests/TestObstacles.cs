/*
 * Answers the board's questions about obstacles from two sets of word indices that a test can
 * change at any time.
 */
namespace Lexora.Domain.Tests;

internal sealed class TestObstacles : IObstacles
{
    public HashSet<int> Glued { get; } = [];

    public HashSet<int> Boarded { get; } = [];

    public bool IsSequenceIndexGlued(int sequenceIndex) => Glued.Contains(sequenceIndex);

    public bool IsSequenceIndexBoarded(int sequenceIndex) => Boarded.Contains(sequenceIndex);
}
