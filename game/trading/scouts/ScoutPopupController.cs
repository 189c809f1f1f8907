using Vantor.Scout;

namespace Vantor.UI;

/// <summary>The scout's popup. It offers a search, an exchange of items, or both.</summary>
public partial class ScoutPopupController : Component
{
    public UIPage uiPage = null!;
    public UICharacter characterUI = null!;
    public SceneObject scoutPortrait = null!, cardRow = null!;

    /// <summary>The view of the scout's search, as wide as the popup. Used if no exchange of items is offered.</summary>
    public UIScout uiScout = null!;

    /// <summary>The view of the scout's search as a card. Used if an exchange of items is offered beside it.</summary>
    public UIScout searchCard = null!;
    public ScoutTradePopup scoutTradePopup = null!;

    readonly Listeners listeners = new();

    static RuntimeScoutScriptable Scout => GameData.Get<RuntimeScoutScriptable>();

    protected override void OnCreated() => listeners
        .Add<TriggerFocusMapPin>(_ => CloseIfOpen())
        .Add<OnUpdateScout>(_ =>
        {
            if (uiPage.isPageEnabled)
                ShowSearch();
        })
        .Add<OnNewItemsInInventory>(OnNewItemsInInventory)
        .Add<OnPlayerDataChanged>(_ => CancelOutdatedOffer());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OnEnterPage()
    {
        if (Scout.selectedScoutItems is null || Scout.location.Length == 0)
            Scout.SelectSearch(Scout.selectedScoutItems ?? Scout.currentScoutItems,
                Scout.location.Length == 0 ? ScoutFactory.CITY_BUILDING_LOCATION : Scout.location);
        var status = Scout.selectedScoutItems!.GetStatus();
        var isOpenedInCity = Scout.location == ScoutFactory.CITY_BUILDING_LOCATION;
        var offersSearch = !isOpenedInCity || status is ScoutItemsBase.Status.IN_PROGRESS or ScoutItemsBase.Status.OFFER_BUY;
        var offersExchange = isOpenedInCity && status != ScoutItemsBase.Status.OFFER_BUY && Scout.CanTrade;
        cardRow.SetActive(offersExchange);
        uiScout.Object.SetActive(offersSearch && !offersExchange);
        searchCard.Object.SetActive(offersSearch && offersExchange);
        if (offersSearch)
            ShowSearch();
        scoutPortrait.SetActive(!offersExchange);
        characterUI.Object.SetActive(offersExchange);
        scoutTradePopup.Object.SetActive(offersExchange);
        characterUI.FillCharacter(CharacterType.DOZAVEVI, ExpressionType.NONE).Forget();
    }

    void ShowSearch()
    {
        var search = cardRow.IsActiveSelf ? searchCard : uiScout;
        if (Scout.selectedScoutItems is { } scout && scout.GetStatus() != ScoutItemsBase.Status.NONE)
            search.Fill(scout);
        else
            search.Object.SetActive(false);
    }

    public void OnExitPage()
    {
        scoutTradePopup.Object.SetActive(false);
        characterUI.Dispose();
    }

    public void Close()
    {
        Send(new TriggerClosePopup());
        Scout.SelectSearch(null, "");
    }

    /// <summary>Closes the scout's popup if it is open. Called when the map moves to a pin, which the popup would cover.</summary>
    void CloseIfOpen()
    {
        if (uiPage.isPageEnabled)
            Close();
    }

    /// <summary>Cancels the offer to exchange an item that the player no longer has.</summary>
    void CancelOutdatedOffer()
    {
        if (uiPage.isPageEnabled || Scout.repeatedItem is not { } item
            || GameData.Inventory.itemsData.Exists(ownedItem => ownedItem.playerItemId == item.playerItemId))
            return;

        Scout.repeatedItem = null;
        if (Scout.selectedScoutItems is null)
            Send(new TriggerCancelQueuedUIPage(ScoutFactory.SCOUT_POPUP));
    }

    /// <summary>Offers to exchange a new item with the scout if its collection already contains one, and no collection needs another.</summary>
    void OnNewItemsInInventory(OnNewItemsInInventory change)
    {
        var collections = GameData.Collections;
        if (GameData.Pages.currentPage == CityPages.Main
            && !Scout.IsTrading && Scout.CanTrade && change.newItems.Find(IsRepeated) is { } item)
            Scout.OfferExchange(item);

        bool IsRepeated(RuntimeItemData item) =>
            item.state == ItemState.NORMAL && !collections.NeedsItem(item) && item.Definition.GetCollection() is { } collection && collection.IsEnable()
            && collection.collectionSubType != $"{CollectionSubType.SEASONAL}" && item.Definition.IsTradable()
            && collections.ItemAlreadyInCollection(collection.collectionId, item.itemConfigId);
    }
}
