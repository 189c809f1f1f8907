namespace Vantor.RuntimeData;

/// <summary>A player's progress at one pin of the map.</summary>
public class MapPinStateData
{
    public string pinId = "";
    public bool hasCollectedScavenge;
    public bool isBought;
    public bool hasCompletedGoals;
    public int progress;

    public void UpdateValues(MapPinStateData newValue)
    {
        pinId = newValue.pinId;
        hasCollectedScavenge = newValue.hasCollectedScavenge;
        isBought = newValue.isBought;
        hasCompletedGoals = newValue.hasCompletedGoals;
        progress = newValue.progress;
    }
}
