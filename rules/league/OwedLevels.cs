namespace Vantor.RuntimeData;

/// <summary>Levels that the player has reached and whose rewards he has not claimed yet.</summary>
[PlayerRecord("OwedLevels")]
public class OwedLevels
{
    public List<int> levels = [];
}
