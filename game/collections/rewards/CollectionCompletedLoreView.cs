namespace Vantor.UI;

/// <summary>Shows the story of a completed collection.</summary>
public partial class CollectionCompletedLoreView : Component
{
    public GroupTransition groupTransition = null!;
    public Image collectionImage = null!;
    public Text collectionName = null!;
    public CollectionPanelLoreComponent collectionPanelLoreComponent = null!;

    AddressableAsset<Picture>? loadedIcon;

    protected override void OnDestroyed() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);

    /// <summary>Shows the story of the selected collection.</summary>
    public void Fill()
    {
        if (GameData.Collections.selectedSlotCollection is not { } selected)
            return;

        collectionName.Content = HelperCore.GetLocalizedCollection(selected.collectionData);
        collectionPanelLoreComponent.Fill();
        LoadStatueImage(selected).Forget();
        groupTransition.DoTween(true);
    }

    async Task LoadStatueImage(CollectionItemData selected)
    {
        var level = selected.collectionSaveData?.GetStatueLevel() ?? StatuesLevel.GOLD;
        loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
        loadedIcon = await HelperCity.LoadStatueIcon(selected.collectionData.collectionId, collectionImage, level < 0 ? StatuesLevel.GOLD : level,
            selected.collectionData.collectionType, false);
    }

    public void Close() => groupTransition.DoTween(false);
}
