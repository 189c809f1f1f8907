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

    public void Fill()
    {
        if (GameData.City.SelectedBuilding is not StatueBuildingView statue
            || GameData.CollectionSettings.GetCollectionDataById(statue.GetSettingBuildingId()) is not { } collection)
            return;

        shownCollection = collection;
        var save = GameData.Collections.GetCollectionSaveByCollectionId(collection.collectionId);
        var isComplete = save is { timesCompleted: > 0 };
        statueName.Content = statue.GetBuildingLocalizedName();
        inscriptionText.Content = statue.GetBuildingLocalizedDescription();
        if (isComplete)
        {
            GameData.Collections.SetSelectedCollection(collection, save);
            collectionPanelLoreComponent.Fill();
        }
        else
        {
            uncompletedCollectionText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, UNCOMPLETED_COLLECTION_TEXT_KEY),
                HelperCore.GetLocalizedCollection(collection));
            collectionCompletedBar.SetValues(save?.GetAmountPlacedItems() ?? 0, collection.slotsData.Length);
        }

        completedInfos.SetActive(isComplete);
        uncompletedInfos.SetActive(!isComplete);
        Send(new TriggerOpenPopup(DecorationPageNames.MonumentInfo));
        HelperCore.ShowSecondaryCamera(statue.modelComponent?.buildingCamera, BuildingMenuPartFactory.BuildingPositionBesidePanel,
            secondsUntilArrival: delayWaitCamera);
        FindMapPin(collection, isComplete);
        goPinButton.textButton!.Localize(DecorationTexts.GetLocalizedText(isComplete ? "where_it_was" : "find_the_rest"));
    }

    /// <summary>Finds the pin on the map where missing items are sold. Hides the button to the map if the player has already found all items.</summary>
    void FindMapPin(CollectionData collection, bool isComplete)
    {
        var hasFoundAll = !isComplete && Array.TrueForAll(collection.slotsData, static slot => NotificationHelper.HasDicoveredItem(slot.itemConfigId));
        pinId = hasFoundAll ? "" : WorldMap.Current.FindBigFiveAuctionPin(collection.collectionId)?.id ?? "";
        goPinButton.Object.SetActive(pinId.Length > 0);
    }

    public void Close()
    {
        HelperCity.ReturnCameraToCity();
        GameData.Collections.ResetSelectedCollection();
        GameData.City.DeselectBuilding();
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerChangePage(CityPages.Main));
    }

    public void OpenCollection()
    {
        Close();
        if (shownCollection is { } collection && GameData.FindFinishedBuilding(BuildingType.COLLECTION) is not null)
            HelperCity.GoToCollection(collection);
    }

    public void GoToMapPin()
    {
        Close();
        HelperCore.GoToMapPin(pinId, enterPin: true);
    }
}
