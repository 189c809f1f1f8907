namespace Vantor;

/// <summary>Shows the icon of a building in a panel. Unloads the icon when the panel is destroyed.</summary>
public sealed class BuildingIconView : Component
{
    public Image picture = null!;

    AddressableAsset<Picture>? loaded;

    /// <summary>Shows the icon of this building. A building site already has the icon of the finished building.</summary>
    public void Show(BuildingView? building)
    {
        if ((building?.GetBuildingStatus() == BuildingStatus.BUILDING
            ? building.settingsBuilding?.Data.addressableId
            : building?.GetIconAddressableId()) is { } address)
            Show(address).Forget();
    }

    /// <param name="address">The asset address of the building's model.</param>
    public async Task Show(string address)
    {
        var icon = await HelperCity.LoadIcon(address, picture, loaded);
        if (IsDestroyed)
            icon.Dispose();
        else
            loaded = icon;
    }

    protected override void OnDestroyed() => loaded = HelperCity.ReleaseIcon(loaded);
}
