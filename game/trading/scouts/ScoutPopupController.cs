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

    /// <summary>The popup's panel, the transition that lets it grow, and the way from its upper edge to the scout's button in units of the layout.</summary>
    SceneObject panel = null!;
    ScaleTransition panelGrowth = null!;
    Vector2 wayToButton;

    readonly Listeners listeners = new();

    static RuntimeScoutScriptable Scout => GameData.Get<RuntimeScoutScriptable>();

    UIScout WideSearch => uiScout;

    protected override void OnCreated() => listeners
        .Add<TriggerFocusMapPin>(_ => CloseIfOpen())
        .Add<OnUpdateScout>(_ => UpdateSearchIfOpen())
        .Add<OnNewItemsInInventory>(OnNewItemsInInventory)
        .Add<OnPlayerDataChanged>(_ => CancelOutdatedOffer());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnLateStep() => MoveGrowingPanel();

    /// <summary>Moves the panel away from the scout's button while it grows, and back to the button while it shrinks.</summary>
    void MoveGrowingPanel()
    {
        var shownFraction = panel.LocalScale.X / panelGrowth.ShownScale.X;
        panel.Rect!.AnchoredPosition = panelPlace + wayToButton * MathF.Max(0, 1 - shownFraction);
    }

    /// <summary>Finds the way from the panel to the scout's button. Without a visible button, the panel stays where it is while it grows.</summary>
    void FindWayToButton()
    {
        wayToButton = default;
        if (World.Scenes.Find<ScoutHUDButton>() is { button.IsActiveInHierarchy: true } hudButton)
            wayToButton = (hudButton.button.Rect!.WorldBounds.Centre - Rect.WorldBounds.Centre) / Object.WorldScale.X - panelPlace;
    }

    /// <summary>Decides whether the popup shows a search, the exchange of an item, or both.</summary>
    public void OnEnterPage()
    {
        FindWayToButton();
        SelectSearchIfMissing();
        var searchStatus = Scout.selectedScoutItems!.GetStatus();
        var isOpenedInCity = Scout.location == ScoutFactory.CITY_BUILDING_LOCATION;

        // exchanges are only possible in the city, but even there, the popup can open by itself to offer a search
        var mustOnlyOfferSearch = !isOpenedInCity || searchStatus == ScoutItemsBase.Status.OFFER_BUY;
        if (mustOnlyOfferSearch)
            ShowLayout(showsSearch: true, showsExchange: false);
        else
            ShowLayout(showsSearch: searchStatus == ScoutItemsBase.Status.IN_PROGRESS, showsExchange: Scout.IsUnlocked);
    }

    /// <summary>Shows the search and the exchange as two cards. If there is no exchange, the search is as wide as the popup.</summary>
    void ShowLayout(bool showsSearch, bool showsExchange)
    {
        cardRow.SetActive(showsExchange);
        WideSearch.Object.SetActive(showsSearch && !showsExchange);
        searchCard.Object.SetActive(showsSearch && showsExchange);
        if (showsSearch)
            ShowSearch();

        scoutTradePopup.Object.SetActive(showsExchange);
        ShowScoutPicture(isLarge: showsExchange);
    }

    /// <summary>Shows the scout's large picture (characterUI) or the small one (scoutPortrait).</summary>
    void ShowScoutPicture(bool isLarge)
    {
        scoutPortrait.SetActive(!isLarge);
        characterUI.Object.SetActive(isLarge);
        characterUI.FillCharacter(CharacterType.DOZAVEVI, ExpressionType.NONE).Forget();
    }

    /// <summary>If the popup was opened without a search or a location, selects the current search and the city.</summary>
    static void SelectSearchIfMissing()
    {
        var search = Scout.selectedScoutItems ?? Scout.currentScoutItems;
        var location = Scout.location.Length > 0 ? Scout.location : ScoutFactory.CITY_BUILDING_LOCATION;
        Scout.SelectSearch(search, location);
    }

    /// <summary>Fills the view for the search, which is a card or as wide as the popup. Hides it if there is nothing to search for.</summary>
    void ShowSearch()
    {
        var isBesideExchange = cardRow.IsActiveSelf;
        var view = isBesideExchange ? searchCard : WideSearch;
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
        // the suggested exchange is answered. If a tap on the city closes the popup instead, it opens again later with the same suggestion
        if (scoutTradePopup.Object.IsActiveSelf)
            Scout.repeatedItem = null;

        Send(new TriggerClosePopup());
        Scout.DeselectSearch();
    }

    /// <summary>Closes the scout's popup if it is open. Called when the map moves to a pin, which the popup would cover.</summary>
    void CloseIfOpen()
    {
        if (uiPage.isPageEnabled)
            Close();
    }

    /// <summary>If the scout is about to suggest the exchange of an item that the player no longer has, cancels this suggestion.</summary>
    void CancelOutdatedOffer()
    {
        if (uiPage.isPageEnabled || Scout.repeatedItem is not { } suggestedItem)
            return;

        var stillHasItem = GameData.Inventory.itemsData.Exists(ownedItem => ownedItem.playerItemId == suggestedItem.playerItemId);
        if (stillHasItem)
            return;

        // the popup needn't open any more, unless it also offers a search
        Scout.repeatedItem = null;
        var offersSearch = Scout.selectedScoutItems?.GetStatus() == ScoutItemsBase.Status.OFFER_BUY;
        if (!offersSearch)
            Send(new TriggerCancelQueuedUIPage(ScoutFactory.SCOUT_POPUP));
    }

    /// <summary>Offers to exchange a new item with the scout if its collection already contains one, and no collection needs another.</summary>
    void OnNewItemsInInventory(OnNewItemsInInventory change)
    {
        var isInCity = GameData.Pages.currentPage == CityPages.Main;
        var canStartExchange = Scout.IsUnlocked && !Scout.IsExchanging;
        if (!isInCity || !canStartExchange)
            return;

        var repeatedItem = change.newItems.Find(IsRepeated);
        if (repeatedItem is not null)
            Scout.OfferExchange(repeatedItem);
    }

    /// <summary>Returns whether the item's collection already contains such an item, and no collection needs another. Ignores seasonal collections.</summary>
    static bool IsRepeated(RuntimeItemData item)
    {
        if (item.state != ItemState.NORMAL || !item.Definition.IsTradable())
            return false;

        var collection = item.Definition.GetCollection();
        if (collection is null || !collection.IsEnable())
            return false;

        var isSeasonal = collection.collectionSubType == $"{CollectionSubType.SEASONAL}";
        if (isSeasonal || GameData.Collections.NeedsItem(item))
            return false;

        return GameData.Collections.ItemAlreadyInCollection(collection.collectionId, item.itemConfigId);
    }
}
