namespace Vantor;

/// <summary>Shows the icon of a building in a panel, and releases it when the panel is destroyed.</summary>
public sealed class BuildingIconView : Component
{
    public Image picture = null!;

    AddressableAsset<Picture>? loaded;

    /// <summary>Shows the building's icon. For a building site, this is the finished building.</summary>
    public void Show(BuildingView? building)
    {
        if ((building?.GetBuildingStatus() == BuildingStatus.BUILDING
            ? building.settingsBuilding?.Data.addressableId
            : building?.GetIconAddressableId()) is { } address)
            Show(address).Forget();
    }

    /// <param name="address">The model address of one of the building's levels.</param>
    public async Task Show(string address)
    {
        var shown = await HelperCity.LoadIcon(address, picture, loaded);
        if (IsDestroyed)
            shown.Dispose();
        else
            loaded = shown;
    }

    protected override void OnDestroyed() => loaded = HelperCity.ReleaseIcon(loaded);
}
