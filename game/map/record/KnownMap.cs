namespace Vantor.RuntimeData;

/// <summary>Whoever has travelled for a while knows what stands on the map: only what comes later is new.</summary>
sealed class KnownMap : IFirstTimes
{
    public void MarkSeen()
    {
        var map = Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;
        foreach (var pin in Containers.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData)
            if (map.GetPinSaveOnMap(pin.id) is null)
                map.mapGameplayPinsSaveData.Add(new() { pinId = pin.id, pinState = PinGameplayState.ENABLED });
    }
}
