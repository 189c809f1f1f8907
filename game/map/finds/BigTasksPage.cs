using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>The road to the great finds: each lies behind a vault door with a bolt for every task.</summary>
public partial class BigTasksPage : Component
{
    const float OpenTime = 0.9f;

    public TabGroup collectionTabGroup = null!;
    public FindDoor[] doors = [];
    public BigTaskUnit[] units = [];
    public VaultDoor vault = null!;
    public Text findName = null!, stateText = null!;
    public ButtonUI auctionButton = null!, collectionButton = null!;

    readonly Listeners listeners = new();
    GameplayPinData[] pins = [];
    GreatFind shown;
    bool isOpening;

    static PlayerAuctionsBigTasksData Record => Containers.Get<RuntimePlayerAuctionsBigTasksScriptable>().Data;

    static RuntimeHubTasksData Hub => Containers.Get<RuntimeHubTasksScriptable>().Data;

    void Fill()
    {
        listeners.Add<OnBigTasksChange>(_ => FillInfo()).Add<OnBigTaskAdvanceOrder>(OnAdvance);
        pins = [.. Containers.Get<SettingsMapGameplayPinsScriptable>().Data.Big5OnMap];
        foreach (var (tab, pin) in collectionTabGroup.tabs.Zip(pins))
            tab.SetTabState(Record.GetPinAuctionBigTasksData(pin.id) is null ? Tab.TabState.LOCKED : Tab.TabState.DESELECTED, force: true);
        var wanted = Record.info.Find(static set => set.bigTasksId == Hub.bigTasksIdSelected) ?? Record.GetNextBigTask().Set ?? Record.info.FirstOrDefault();
        Hub.bigTasksIdSelected = "";
        if (wanted is not null)
            collectionTabGroup.SetSelectedTab(collectionTabGroup.tabs[Math.Max(0, Array.FindIndex(pins, pin => pin.id == wanted.gameplayPinId))], forceRefresh: true);
    }

    /// <summary>All tasks count as looked at.</summary>
    void Close()
    {
        listeners.RemoveAll();
        foreach (var task in Record.info.SelectMany(static set => set.bigTasks))
            task.MarkIsNew(false);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void ChangeCollectionTab(Tab tab)
    {
        if (collectionTabGroup.GetTabIndex(tab) is >= 0 and var index && index < pins.Length)
            Show(Record.GetPinAuctionBigTasksData(pins[index].id) is { } set && set.bigTasks.Any(static task => task.CanCollect()) ? new(pins[index], set.auctionOrder) : GreatFind.NextOf(pins[index]));
    }

    internal void Show(GreatFind find)
    {
        shown = find;
        Record.selectedTabBigTasksId = find.Pin.id;
        FillInfo();
    }

    /// <summary>The last bolt is drawn: the wheel turns, the door opens a hand's breadth, and only then the next tasks are shown.</summary>
    void OnAdvance(OnBigTaskAdvanceOrder advance)
    {
        if (advance.pinId == shown.Pin?.id && !isOpening)
            StartRoutine(nameof(Open), Open());
    }

    IEnumerator Open()
    {
        isOpening = true;
        yield return vault.Open(OpenTime);
        isOpening = false;
        FillInfo();
    }

    void FillInfo()
    {
        if (isOpening || shown.Pin is null)
            return;
        for (var order = 1; order <= doors.Length; order++)
            doors[order - 1].Fill(this, new(shown.Pin, order), order == shown.Order);
        var running = shown.Tasks is { } set && set.auctionOrder == shown.Order && !shown.IsOpen ? set : null;
        vault.Fill(shown, running);
        findName.Content = shown is { IsWon: true, Slot.itemConfig: { } kind } ? kind.Data.GetItemName() : $"{HelperCore.GetLocalizedCollection(shown.Pin.trackingId)} {shown.Order}/{doors.Length}";
        for (var index = 0; index < units.Length; index++)
            units[index].UpdateContent(running, index + 1);
        stateText.Localized(new(Texts.HubTasks, shown.IsPlaced ? "find_placed" : shown.IsWon ? "find_won" : shown.IsOpen ? "find_open" : running is null ? "find_locked" : "find_tasks"));
        auctionButton.Object.SetActive(shown is { IsOpen: true, IsWon: false });
        collectionButton.Object.SetActive(shown is { IsWon: true, IsPlaced: false });
    }

    void GoToAuction() => HubTasksController.GoFromHere(() => HelperCore.GoToGameplayPin(shown.Pin.auctionsData[shown.Order - 1].auctionId, null, enterPin: true));

    static void GoToCollections() => HubTasksController.GoFromHere(static () => HelperCity.GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true));
}
