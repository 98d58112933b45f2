namespace Lexora.Gameplay.Models;

/// <summary>
/// The planks of one starting layout. The screwdriver on word s[i] removes a plank from word p[i]. Each index is stored
/// with the level's shift key added, see <see cref="StartingSequences.ComputeShiftKey"/>.
/// </summary>
public class ScrewDriverLayout
{
    public List<int> p = [];
    public List<int> s = [];
}
