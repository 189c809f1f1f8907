namespace Vantor.RuntimeData;

/// <summary>The states of the player's pins. The client's views read them from here.</summary>
public class PlayerMapPinServerData
{
    public List<MapPinStateData> playerPins = [];

    public MapPinStateData? GetMapPinStateData(string pinId) => playerPins.FindByPin(pinId);

    public bool HasMapPinStateData(string pinId) => GetMapPinStateData(pinId) is not null;

    public void SetMapPinStateData(IEnumerable<MapPinStateData?>? newStates) => playerPins.Merge(newStates);

    public void AddMapPinStateData(MapPinStateData state) => playerPins.Add(state);
}
