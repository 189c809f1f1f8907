namespace Vantor.RuntimeData;

/// <summary>The player's progress at each pin of the map. The client's views read it from here.</summary>
public class PlayerMapPinServerData
{
    public List<MapPinStateData> playerPins = [];

    public MapPinStateData? GetMapPinStateData(string pinId) => playerPins.FindPinState(pinId);

    public bool HasMapPinStateData(string pinId) => GetMapPinStateData(pinId) is not null;

    public void SetMapPinStateData(IEnumerable<MapPinStateData?> newStates) => playerPins.MergeStates(newStates);

    public void AddMapPinStateData(MapPinStateData state) => playerPins.Add(state);
}
