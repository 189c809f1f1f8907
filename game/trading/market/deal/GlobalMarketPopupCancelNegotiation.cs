using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.UI;

/// <summary>Asks before the player discards a new deal or cancels an active one.</summary>
public sealed class GlobalMarketPopupCancelNegotiation : Component
{
    public GlobalMarketNegotiationMenu globalMarketNegotiationMenu = null!;
    public Text descriptionText = null!;
    public ButtonUI buttonCancelText = null!;
    public BaseTransition popupTransition = null!;

    static GlobalMarketData Market => GameData.Get<RuntimeGlobalMarketScriptable>().Data;

    public static GlobalMarketPopupCancelNegotiation Build(SceneObject parent)
    {
        var root = parent.AddChild("cancel").FillParent();
        return root.Add<GlobalMarketPopupCancelNegotiation>(popup =>
            popup.popupTransition = root.AddDialog(new(TextTables.GlobalMarket, "give_up_title"), panel =>
            {
                popup.descriptionText = panel.AddPopupMessage();
                panel.AddRow(row =>
                {
                    row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.GlobalMarket, "keep"), popup.OnClickCancel, name: "keep");
                    popup.buttonCancelText = row.AddActionButton(ButtonStyle.Close, "", popup.OnClickConfirm, name: "give up");
                }).ShareWidthAmongChildren();
            }, close: popup.OnClickCancel));
    }

    public void Open()
    {
        var type = $"{Market.SelectedDeal.negotiationType}".ToLowerInvariant();
        descriptionText.Content = StringTables.Get(TextTables.GlobalMarket, Market.IsCreating ? $"cancel_create_{type}" : $"cancel_{type}");
        buttonCancelText.SetText(StringTables.Get(TextTables.GlobalMarket, Market.IsCreating ? "discard" : $"cancel_{type}_button"));
        popupTransition.DoTween(true);
    }

    void OnClickConfirm()
    {
        if (Market.IsCreating)
        {
            var menu = Market.changingMenuType == MenuType.NONE ? MenuType.NEGOTIATIONS : Market.changingMenuType;
            Market.ResetCreatedNegotiationAndSlot();
            globalMarketNegotiationMenu.callbackChangeMenu(menu);
        }
        else if (Market.SelectedDeal.negotiationType == TypeNegotiation.OFFER && !GameData.Inventory.HasSpace())
        {
            InventoryFullPopup.Open();
            return;
        }
        else
            globalMarketNegotiationMenu.RemoveNegotiation().Forget();
        OnClickCancel();
    }

    void OnClickCancel()
    {
        Market.changingMenuType = MenuType.NONE;
        popupTransition.DoTween(false);
    }
}

/// <summary>Tells the player that another player has already accepted the deal.</summary>
public sealed class GlobalMarketPopupNegotiationAlreadyBeenDone : Component
{
    public GlobalMarketNegotiationMenu globalMarketNegotiationMenu = null!;
    public Text descriptionText = null!;
    public BaseTransition popupTransition = null!;

    MenuType currentTypeMenu;

    public static GlobalMarketPopupNegotiationAlreadyBeenDone Build(SceneObject parent)
    {
        var root = parent.AddChild("too late").FillParent();
        return root.Add<GlobalMarketPopupNegotiationAlreadyBeenDone>(popup =>
            popup.popupTransition = root.AddDialog(new(TextTables.GlobalMarket, "too_late_title"), panel =>
            {
                panel.AddEmblem(Icons.Get("clock"));
                popup.descriptionText = panel.AddPopupMessage();
                panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), popup.OnClose).PressOnEnterKey();
            }, close: popup.OnClose));
    }

    /// <param name="menuType">The menu that opens when the player closes the popup: the player's own deals, or the deals of other players.</param>
    public void FillPopup(MenuType menuType, TypeNegotiation negotiationType)
    {
        currentTypeMenu = menuType;
        var type = $"{negotiationType}".ToLowerInvariant();
        descriptionText.Content = StringTables.Get(TextTables.GlobalMarket,
            menuType == MenuType.NEGOTIATIONS ? $"cannot_cancel_{type}" : $"{type}_already_made");
        popupTransition.DoTween(true);
    }

    void OnClose()
    {
        popupTransition.DoTween(false);
        if (currentTypeMenu == MenuType.NEGOTIATIONS)
            globalMarketNegotiationMenu.CheckReloadPage();
        else
            globalMarketNegotiationMenu.callbackChangeMenu(currentTypeMenu);
    }
}
