namespace Vantor.RuntimeData;

/// <summary>Marks all current pins as known when a player with progress comes to a new device, so that only later pins count as new.</summary>
sealed class SeenPinsMarker : ISeenHintsMarker
{
    public void MarkSeen()
    {
        var map = DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;
        foreach (var pin in DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData)
            if (map.GetPinSaveOnMap(pin.id) is null)
                map.mapGameplayPinsSaveData.Add(new() { pinId = pin.id, pinState = PinGameplayState.ENABLED });
    }
}
