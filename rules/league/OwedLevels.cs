namespace Vantor.RuntimeData;

/// <summary>The levels that a player has reached, but whose rewards haven't been collected yet.</summary>
[PlayerRecord("OwedLevels")]
public class OwedLevels
{
    public List<int> levels = [];
}
