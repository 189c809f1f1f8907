namespace Vantor;

/// <summary>Shows in a panel which building it is about, and gives the picture back at the end.</summary>
public sealed class BuildingEmblem : Component
{
    public Image picture = null!;

    AddressableAsset<Picture>? loaded;

    /// <summary>Of a site it shows what will stand there: the site itself is seen.</summary>
    public void Show(BuildingView? building)
    {
        if ((building?.GetBuildingStatus() == BuildingStatus.BUILDING ? building.settingsBuilding?.Data.addressableId : building?.GetIconAddressableId()) is { } address)
            Show(address).Forget();
    }

    /// <param name="address">Of a level's model.</param>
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
