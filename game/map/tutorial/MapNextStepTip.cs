namespace Vantor;

/// <summary>Tip on the map that points at the player's latest pin on the main trail.</summary>
public sealed class MapNextStepTip : INextStepTip
{
    public TargetObjectSettingsData[]? FindNextStepTargets()
    {
        var isMapOpen = GameData.Pages.currentPage == MapPageNames.Map && !GameData.Pages.HasPopupOpen;
        if (!isMapOpen)
            return null;

        var latestPin = GameData.MapPins.GetLastProgressionPinOnMap().NullIfDestroyed();
        if (latestPin is null)
            return null;

        return [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = latestPin.pinReferences.Object })];
    }
}
