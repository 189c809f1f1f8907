namespace Vantor.RuntimeData;

/// <summary>
/// Marks all pins on the map as seen. This happens when a player who already has a city starts the game on a new device, so that only later pins are shown as
/// new.
/// </summary>
sealed class MapPinOneTimeHints : IOneTimeHints
{
    public void MarkAllHintsAsSeen()
    {
        var map = GameData.MapPins;
        foreach (var pin in GameData.MapPinSettings.gameplayPinsData)
            if (map.GetPinSaveOnMap(pin.id) is null)
                map.mapGameplayPinsSaveData.Add(new() { pinId = pin.id, pinState = PinGameplayState.ENABLED });
    }
}
