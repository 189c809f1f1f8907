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
        groupTransition.Show();
    }

    /// <summary>Shows the collection's statue in its present metal. If the player has no statue yet, it is shown in gold.</summary>
    async Task LoadStatueImage(CollectionItemData selected)
    {
        var level = selected.collectionSaveData?.GetStatueLevel() ?? StatuesLevel.NONE;
        var shownLevel = level == StatuesLevel.NONE ? StatuesLevel.GOLD : level;
        var collection = selected.collectionData;
        loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
        loadedIcon = await HelperCity.LoadStatueIcon(collection.collectionId, collectionImage, shownLevel, collection.collectionType, isBase: false);
    }

    public void Close() => groupTransition.Hide();
}
