namespace Vantor.UI;

/// <summary>The global market's page. Its tabs show the player's own deals and the deals of other players.</summary>
public partial class GlobalMarketBuildingMenu : BaseUpgradeBuildingMenu, IRestorableSelection
{
    public GlobalMarketNegotiationMenu negotiationMenu = null!;
    public TabGroup tabGroupMenu = null!;
    public GlobalMarketPopupCancelNegotiation cancelDealPopup = null!;

    public MenuType currentMenu { get; private set; }

    public int? SelectionIndex => currentMenu == MenuType.NONE ? null : (int)currentMenu;

    static RuntimeGlobalMarketScriptable MarketContainer => GameData.Get<RuntimeGlobalMarketScriptable>();

    protected override void OnCreated()
    {
        negotiationMenu.callbackChangeMenu = ChangeMenu;
        tabGroupMenu.onAwake = false;
        tabGroupMenu.onSelectTabChange.Add(tab => OpenTab(Enum.Parse<MenuType>(tab.id)));
        foreach (var tab in tabGroupMenu.tabs)
            tab.Object.Get<Button>()!.Clicked.Add(() => ReturnToFirstPage(Enum.Parse<MenuType>(tab.id)));
    }

    void OpenTab(MenuType menu)
    {
        if (menu != currentMenu)
            ChangeMenu(menu);
    }

    /// <summary>Returns from a sub-page to the first page of a tab. Does nothing if another tab is selected.</summary>
    void ReturnToFirstPage(MenuType tappedMenu)
    {
        var isOnFirstPage = GameData.Pages.currentSubPage == GetPageName(currentMenu);
        if (tappedMenu == currentMenu && !isOnFirstPage)
            ChangeMenu(currentMenu);
    }

    /// <summary>Returns the name of the first page of a tab.</summary>
    static string GetPageName(MenuType menu) =>
        menu is MenuType.OFFERS or MenuType.REQUISITIONS ? GlobalMarketPageNames.GetOtherPlayersDealListPageName(menu) : GlobalMarketPageNames.OwnDealList;

    /// <summary>Clears the data of the last visit and loads the player's deals.</summary>
    public override Task Load()
    {
        MarketContainer.ResetScriptable();
        GameData.PreloadState.LoadBuildingDependencies(BuildingType.GLOBALMARKET);
        MarketContainer.Data.playerBuildingId = GetBuildingId(BuildingType.GLOBALMARKET) ?? "";
        return negotiationMenu.AsyncFillMenu();
    }

    public override void FillMenu()
    {
        base.FillMenu();
        ChangeMenu(MenuType.NEGOTIATIONS);
    }

    public void RestoreSelection(int menuIndex) => ChangeMenu((MenuType)menuIndex);

    /// <summary>Opens a menu of the global market. If the player is creating a deal, first asks whether to discard this deal.</summary>
    public void ChangeMenu(MenuType menuType)
    {
        var market = GameData.GlobalMarket;

        // no deal of another player is open in the new menu
        market.selectedNegotiation = null;
        if (market.IsCreating)
        {
            // if the player agrees, the popup opens this menu
            market.changingMenuType = menuType;
            cancelDealPopup.Open();
        }
        else
        {
            currentMenu = menuType;
            Send(new TriggerChangeSubPage(GetPageName(menuType)));
        }

        // while the player is asked, the tab of the old menu stays selected
        tabGroupMenu.SetSelectedTab(currentMenu, forceRefresh: false);
    }

    public enum MenuType
    {
        NONE = 0,

        /// <summary>The player's own deals.</summary>
        NEGOTIATIONS = 1,

        /// <summary>Items that other players sell.</summary>
        OFFERS = 2,

        /// <summary>Items that other players ask for.</summary>
        REQUISITIONS = 3,
    }
}
