namespace Vantor.UI;

/// <summary>The popup about a monument. It tells the monument's story, or how many items are still missing and where to find them.</summary>
public partial class PopupMainStatueView : Component
{
    const string UNCOMPLETED_COLLECTION_TEXT_KEY = "uncompleted_collection_text";

    public CollectionPanelLoreComponent collectionPanelLoreComponent = null!;

    /// <summary>The part of the popup that is shown if the collection is complete.</summary>
    public SceneObject completedInfos = null!;

    /// <summary>The part of the popup that is shown if items are missing.</summary>
    public SceneObject uncompletedInfos = null!;
    public ButtonUI goPinButton = null!;
    public Text statueName = null!, inscriptionText = null!, uncompletedCollectionText = null!;
    public ValueBar collectionCompletedBar = null!;
    public float delayWaitCamera = 1;

    readonly Listeners listeners = new();
    CollectionData? shownCollection;

    /// <summary>The id of the pin on the map where items of this collection are sold. Empty if there is none.</summary>
    public string pinId { get; private set; } = "";

    protected override void OnCreated() => listeners.Add<TriggerOpenMainStatuePopup>(_ => Fill());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Fills and opens the popup for the selected monument.</summary>
    public void Fill()
    {
        if (GameData.City.SelectedBuilding is not StatueBuildingView monument)
            return;

        // a monument has the same id as its collection
        var collection = GameData.CollectionSettings.GetCollectionDataById(monument.GetSettingBuildingId());
        if (collection is null)
            return;

        shownCollection = collection;
        statueName.Content = monument.GetBuildingLocalizedName();
        inscriptionText.Content = monument.GetBuildingLocalizedDescription();

        // a complete monument shows its story, and an unfinished one its progress
        var save = GameData.Collections.GetCollectionSaveByCollectionId(collection.collectionId);
        var isComplete = save is { timesCompleted: > 0 };
        if (isComplete)
            FillStory(collection, save!);
        else
            FillProgress(collection, save);

        completedInfos.SetActive(isComplete);
        uncompletedInfos.SetActive(!isComplete);

        Send(new TriggerOpenPopup(DecorationPageNames.MonumentInfo));
        HelperCore.ShowSecondaryCamera(monument.modelComponent?.buildingCamera, BuildingMenuPartFactory.BuildingPositionBesidePanel,
            secondsUntilArrival: delayWaitCamera);
        FillMapButton(collection, isComplete);
    }

    /// <summary>Shows the story of a complete collection.</summary>
    void FillStory(CollectionData collection, CollectionSaveData save)
    {
        // the part with the story always shows the selected collection
        GameData.Collections.SetSelectedCollection(collection, save);
        collectionPanelLoreComponent.Fill();
    }

    /// <summary>Shows how many items of an incomplete collection the player has placed.</summary>
    /// <param name="save">The player's record of the collection; null if the player hasn't placed any item.</param>
    void FillProgress(CollectionData collection, CollectionSaveData? save)
    {
        var textFormat = StringTables.Get(TextTables.Common, UNCOMPLETED_COLLECTION_TEXT_KEY);
        uncompletedCollectionText.Content = TextFormat.FillPlaceholders(textFormat, HelperCore.GetLocalizedCollection(collection));
        collectionCompletedBar.ResetForNewSubject(collection.collectionId);
        collectionCompletedBar.SetValues(save?.GetAmountPlacedItems() ?? 0, collection.slotsData.Length);
    }

    /// <summary>
    /// Shows the button that leads to the pin on the map where the collection's items are sold. Hides it if there is no such pin, or if the player only has to
    /// place the items that were found there.
    /// </summary>
    void FillMapButton(CollectionData collection, bool isComplete)
    {
        var needsMapButton = isComplete || HasUndiscoveredItem(collection);
        var pin = needsMapButton ? WorldMap.Current.FindBig5AuctionPin(collection.collectionId) : null;
        pinId = pin?.id ?? "";
        goPinButton.Object.SetActive(pinId.Length > 0);
        goPinButton.textButton!.Localize(DecorationTexts.GetLocalizedText(isComplete ? "where_it_was" : "find_the_rest"));
    }

    static bool HasUndiscoveredItem(CollectionData collection) =>
        Array.Exists(collection.slotsData, static slot => !NotificationHelper.HasDicoveredItem(slot.itemConfigId));

    public void Close()
    {
        HelperCity.ReturnCameraToCity();
        GameData.Collections.ResetSelectedCollection();
        GameData.City.DeselectBuilding();
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerChangePage(CityPages.Main));
    }

    /// <summary>Takes the player to the collection, if the city has the building for collections.</summary>
    public void OpenCollection()
    {
        Close();
        var collectionBuilding = GameData.FindFinishedBuilding(BuildingType.COLLECTION);
        if (shownCollection is not null && collectionBuilding is not null)
            HelperCity.GoToCollection(shownCollection);
    }

    public void GoToMapPin()
    {
        Close();
        HelperCore.GoToMapPin(pinId, enterPin: true);
    }
}
