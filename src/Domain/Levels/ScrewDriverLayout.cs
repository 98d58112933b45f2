namespace Lexora.Gameplay.Models;

/// <summary>The planks of one arrangement: the screwdriver on word s[i] frees a plank of word p[i].</summary>
public class ScrewDriverLayout
{
    public List<int> p = [];
    public List<int> s = [];
}
