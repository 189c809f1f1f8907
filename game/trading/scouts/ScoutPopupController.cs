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
        .Add<OnUpdateScout>(_ => UpdateSearchIfOpen())
        .Add<OnNewItemsInInventory>(OnNewItemsInInventory)
        .Add<OnPlayerDataChanged>(_ => CancelOutdatedOffer());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OnEnterPage()
    {
        SelectSearchIfMissing();
        var status = Scout.selectedScoutItems!.GetStatus();
        var isOpenedInCity = Scout.location == ScoutFactory.CITY_BUILDING_LOCATION;

        // in the city, the popup shows a search only if one is running or if the scout offers one herself
        var offersSearch = !isOpenedInCity || status is ScoutItemsBase.Status.IN_PROGRESS or ScoutItemsBase.Status.OFFER_BUY;
        var offersExchange = isOpenedInCity && status != ScoutItemsBase.Status.OFFER_BUY && Scout.CanTrade;

        // the search fills the whole popup, or is a card beside the one for the exchange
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

    /// <summary>If the popup was opened without a search or a location, selects the current search and the city.</summary>
    static void SelectSearchIfMissing()
    {
        var search = Scout.selectedScoutItems ?? Scout.currentScoutItems;
        var location = Scout.location.Length > 0 ? Scout.location : ScoutFactory.CITY_BUILDING_LOCATION;
        Scout.SelectSearch(search, location);
    }

    /// <summary>Shows the selected search in the view that fits the popup's layout. Hides this view if there is nothing to search for.</summary>
    void ShowSearch()
    {
        var view = cardRow.IsActiveSelf ? searchCard : uiScout;
        var search = Scout.selectedScoutItems;
        if (search is not null && search.GetStatus() != ScoutItemsBase.Status.NONE)
            view.Fill(search);
        else
            view.Object.SetActive(false);
    }

    void UpdateSearchIfOpen()
    {
        if (uiPage.isPageEnabled)
            ShowSearch();
    }

    public void OnExitPage()
    {
        scoutTradePopup.Object.SetActive(false);
        characterUI.Dispose();
    }

    public void Close()
    {
        Send(new TriggerClosePopup());
        Scout.DeselectSearch();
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
        if (uiPage.isPageEnabled)
            return;
        if (Scout.repeatedItem is not { } item)
            return;

        var stillHasItem = GameData.Inventory.itemsData.Exists(ownedItem => ownedItem.playerItemId == item.playerItemId);
        if (stillHasItem)
            return;

        Scout.repeatedItem = null;
        if (Scout.selectedScoutItems is null)
            Send(new TriggerCancelQueuedUIPage(ScoutFactory.SCOUT_POPUP));
    }

    /// <summary>Offers to exchange a new item with the scout if its collection already contains one, and no collection needs another.</summary>
    void OnNewItemsInInventory(OnNewItemsInInventory change)
    {
        var isInCity = GameData.Pages.currentPage == CityPages.Main;
        if (!isInCity || Scout.IsTrading || !Scout.CanTrade)
            return;

        var item = change.newItems.Find(IsRepeated);
        if (item is not null)
            Scout.OfferExchange(item);
    }

    /// <summary>Returns whether the item's collection already contains such an item, and no collection needs another. Ignores seasonal collections.</summary>
    static bool IsRepeated(RuntimeItemData item)
    {
        if (item.state != ItemState.NORMAL || !item.Definition.IsTradable())
            return false;

        var collection = item.Definition.GetCollection();
        if (collection is null || !collection.IsEnable() || collection.collectionSubType == $"{CollectionSubType.SEASONAL}")
            return false;

        return !GameData.Collections.NeedsItem(item) && GameData.Collections.ItemAlreadyInCollection(collection.collectionId, item.itemConfigId);
    }
}
