namespace Vantor.RuntimeData;

/// <summary>The states of a player's pins.</summary>
public class PlayerMapPinServerData
{
    public List<MapPinStateData> playerPins = [];
}
