using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>The collections building: all collections, the room of one, and a single find in it.</summary>
public partial class CollectionsBuildingMenu : BaseBuildingMenu, IKeepsPlace
{
    public CanvasGroup interactableCanvas = null!;
    public CanvasGroupTransition initialBg = null!;
    public CollectionSelectMenu collectionSelectMenu = null!;
    public CollectionSelectedMenu collectionSelectedMenu = null!;
    public CollectionItemSelectedMenu collectionItemSelectedMenu = null!;

    readonly Listeners listeners = new();
    bool loaded;

    public BuildingSaveData? buildingSaveData { get; private set; }

    /// <summary>Filled, and ready for touches.</summary>
    public bool isInitialized { get; private set; }

    public int? Place => Collections.CurrentData.selectedSlotCollection is { } selected ? Array.IndexOf(Sets, selected.collectionData) : null;

    static CollectionData[] Sets => Containers.Get<SettingsCollectionsScriptable>().Data.collections;

    static RuntimeCollectionsScriptable Collections => Containers.Get<RuntimeCollectionsScriptable>();

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    protected override void OnCreated()
    {
        fromOutCity = true;
        collectionSelectedMenu.SetGoCityCallback(Close);
        collectionItemSelectedMenu.SetGoCityCallback(Close);
        collectionItemSelectedMenu.placeCallback = collectionSelectedMenu.FillOnReturn;
        // the page about one find may never have been open yet
        listeners.Add<OnCollectionItemAdded>(_ => collectionItemSelectedMenu.addedItem = true);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Back from another page, the player is where he was.</summary>
    public void OnEnterPage()
    {
        if (loaded)
            Send(new TriggerChangeSubPage(Pages.previousSubPage.Length > 0 ? Pages.previousSubPage : CollectionPages.Select));
        else
            Load().Forget();
    }

    public override Task Load()
    {
        SetInteractableCanvas(false);
        return LoadCollection();
    }

    async Task LoadCollection()
    {
        Containers.Get<RuntimePreloadScriptable>().Data.LoadBuildingDependencies(BuildingType.COLLECTION);
        buildingSaveData = GetBuilding(BuildingType.COLLECTION);
        if (!await Collections.LoadBuilding(GetBuildingId(BuildingType.COLLECTION) ?? "") || IsDestroyed)
            return;
        loaded = true;
        await collectionSelectMenu.GenerateMenu();
        SetInteractableCanvas(true);
        isInitialized = true;
        FillMenu();
        Send(new OnPageLoad(Object.Get<UIPage>()!));
    }

    public void ReturnTo(int place)
    {
        collectionSelectMenu.GetCollectionScrollView().JumpTo(Sets[place].collectionId, CollectionScrollView.Alignment.Middle);
        GetCollectionView(Sets[place].collectionId)?.OpenCollectionPopup();
    }

    public override void FillMenu()
    {
        SetUnload(CollectionPages.Scene);
        initialBg.DoTween(false);
        collectionSelectedMenu.LeaveRoom();
        // a reward may have been open when the page was built anew
        Send(new TriggerCheckAndUpdate());
        Send(new TriggerChangeSubPage(CollectionPages.Select));
    }

    public void SetInteractableCanvas(bool interactable)
    {
        interactableCanvas.Interactable = interactable;
        interactableCanvas.BlocksRays = interactable;
    }

    public bool IsInitialized() => isInitialized;

    public override void Leave()
    {
        if (Pages.currentPage == StorePages.Store)
            return;
        // what a great find held back counts once the player has left
        Send(new TriggerCheckAndUpdate());
        Exit();
        base.Leave();
    }

    public override void Exit()
    {
        (Collections.CurrentData.selectedTab, Collections.CurrentData.selectedSubTab) = (CollectionType.NONE, "");
        Collections.CurrentData.ResetSelectedCollection();
        Collections.CurrentData.ResetSelectedItem();
    }

    // --- where guides point at

    public CellCollectionView? GetCollectionView(string collectionId) => collectionSelectMenu.GetCollectionView(collectionId);

    public CollectionScrollView GetCollectionScrollView() => collectionSelectMenu.GetCollectionScrollView();

    public List<CollectionScrollView> GetCollectionScrollsView() => collectionSelectMenu.GetCollectionScrollsView();

    public PinCollection? GetPinCollection(string itemConfigId) => collectionSelectedMenu.GetPinCollectionByItemId(itemConfigId);

    public void JumpTo(SettingsItemScriptable settingsItemScriptable) => collectionSelectMenu.JumpTo(settingsItemScriptable);

    public SettingsItemScriptable? TryGetAnyItemPlacebleOnCollections() => collectionSelectMenu.TryGetAnyItemPlacebleOnCollections(out var item) ? item : null;
}
