namespace Vantor.RuntimeData;

/// <summary>The states of a player's pins.</summary>
[PlayerRecord("PlayerMapPinServerData")]
public class PlayerMapPinServerData
{
    public List<MapPinStateData> playerPins = [];
}
