namespace Vantor;

/// <summary>Shows the icon of a building in a panel. Unloads the icon when the panel is destroyed.</summary>
public sealed class BuildingIconView : Component
{
    public Image iconImage = null!;

    AddressableAsset<Picture>? loadedIcon;

    /// <summary>Shows the icon of this building. A building site already has the icon of the finished building.</summary>
    public void ShowIcon(BuildingView? building)
    {
        if (building is null)
            return;

        var isBuildingSite = building.GetBuildingStatus() == BuildingStatus.BUILDING;
        var address = isBuildingSite ? building.settingsBuilding?.Data.addressableId : building.GetIconAddressableId();
        if (address is not null)
            ShowIcon(address).Forget();
    }

    /// <param name="assetAddress">The asset address of the building's model.</param>
    public async Task ShowIcon(string assetAddress)
    {
        var icon = await HelperCity.LoadIcon(assetAddress, iconImage, loadedIcon);
        if (IsDestroyed)
            icon.Dispose();
        else
            loadedIcon = icon;
    }

    protected override void OnDestroyed() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
}
