using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.UI;

/// <summary>Asks before the player discards a new deal or cancels an active one.</summary>
public sealed class GlobalMarketPopupCancelNegotiation : Component
{
    public GlobalMarketNegotiationMenu globalMarketNegotiationMenu = null!;
    public Text descriptionText = null!;
    public ButtonUI buttonCancelText = null!;
    public BaseTransition popupTransition = null!;

    static GlobalMarketData Market => GameData.GlobalMarket;

    public static GlobalMarketPopupCancelNegotiation Build(SceneObject parent)
    {
        var root = parent.AddChild("cancel").FillParent();
        return root.Add<GlobalMarketPopupCancelNegotiation>(popup =>
        {
            popup.popupTransition = root.AddDialog(new(TextTables.GlobalMarket, "give_up_title"), popup.BuildContent, close: popup.OnClickCancel);
        });
    }

    void BuildContent(SceneObject panel)
    {
        descriptionText = panel.AddPopupMessage();
        var row = panel.AddRow();
        row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.GlobalMarket, "keep"), OnClickCancel, name: "keep");
        buttonCancelText = row.AddActionButton(ButtonStyle.Close, "", OnClickConfirm, name: "give up");
        row.ShareWidthAmongChildren();
    }

    public void Open()
    {
        var dealType = $"{Market.SelectedOwnDeal.negotiationType}".ToLowerInvariant();
        var isNewDeal = Market.IsCreating;
        descriptionText.Content = StringTables.Get(TextTables.GlobalMarket, isNewDeal ? $"cancel_create_{dealType}" : $"cancel_{dealType}");
        buttonCancelText.SetText(StringTables.Get(TextTables.GlobalMarket, isNewDeal ? "discard" : $"cancel_{dealType}_button"));
        popupTransition.Show();
    }

    /// <summary>Discards a new deal, or cancels an active one.</summary>
    void OnClickConfirm()
    {
        if (Market.IsCreating)
        {
            DiscardNewDeal();
            ClosePopup();
            return;
        }

        // an offered item returns to the inventory
        var returnsItem = Market.SelectedOwnDeal.negotiationType == TypeNegotiation.OFFER;
        if (returnsItem && !GameData.Inventory.HasSpace())
        {
            InventoryFullPopup.Open();
            return;
        }

        globalMarketNegotiationMenu.RemoveNegotiation().Forget();
        ClosePopup();
    }

    /// <summary>Discards a deal that isn't on the market yet, and opens the menu that the player has chosen.</summary>
    void DiscardNewDeal()
    {
        var nextMenu = Market.changingMenuType == MenuType.NONE ? MenuType.NEGOTIATIONS : Market.changingMenuType;
        Market.ResetCreatedNegotiationAndSlot();
        globalMarketNegotiationMenu.callbackChangeMenu(nextMenu);
    }

    /// <summary>Keeps the deal.</summary>
    void OnClickCancel() => ClosePopup();

    void ClosePopup()
    {
        Market.changingMenuType = MenuType.NONE;
        popupTransition.Hide();
    }
}

/// <summary>Tells the player that another player has already accepted the deal.</summary>
public sealed class GlobalMarketPopupNegotiationAlreadyBeenDone : Component
{
    public GlobalMarketNegotiationMenu globalMarketNegotiationMenu = null!;
    public Text descriptionText = null!;
    public BaseTransition popupTransition = null!;

    /// <summary>The menu that opens when the player closes the popup.</summary>
    MenuType currentTypeMenu;

    public static GlobalMarketPopupNegotiationAlreadyBeenDone Build(SceneObject parent)
    {
        var root = parent.AddChild("too late").FillParent();
        return root.Add<GlobalMarketPopupNegotiationAlreadyBeenDone>(popup =>
        {
            popup.popupTransition = root.AddDialog(new(TextTables.GlobalMarket, "too_late_title"), popup.BuildContent, close: popup.OnClose);
        });
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddEmblem(Icons.Get("clock"));
        descriptionText = panel.AddPopupMessage();
        panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), OnClose).PressOnEnterKey();
    }

    /// <param name="menuType">The menu that opens when the player closes the popup: the player's own deals, or the deals of other players.</param>
    public void FillPopup(MenuType menuType, TypeNegotiation negotiationType)
    {
        currentTypeMenu = menuType;
        var type = $"{negotiationType}".ToLowerInvariant();
        descriptionText.Content = StringTables.Get(TextTables.GlobalMarket,
            menuType == MenuType.NEGOTIATIONS ? $"cannot_cancel_{type}" : $"{type}_already_made");
        popupTransition.Show();
    }

    void OnClose()
    {
        popupTransition.Hide();
        if (currentTypeMenu == MenuType.NEGOTIATIONS)
            globalMarketNegotiationMenu.CheckReloadPage();
        else
            globalMarketNegotiationMenu.callbackChangeMenu(currentTypeMenu);
    }
}
