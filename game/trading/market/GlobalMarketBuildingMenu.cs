namespace Vantor.UI;

/// <summary>The market hall's page: the player's own deals, and those of everybody else.</summary>
public partial class GlobalMarketBuildingMenu : BaseUpgradeBuildingMenu, IKeepsPlace
{
    public enum MenuType
    {
        NONE = 0,

        /// <summary>The player's own deals.</summary>
        NEGOTIATIONS = 1,

        /// <summary>What others sell.</summary>
        OFFERS = 2,

        /// <summary>What others look for.</summary>
        REQUISITIONS = 3,
    }

    public GlobalMarketNegotiationMenu negotiationMenu = null!;
    public TabGroup tabGroupMenu = null!;
    public GlobalMarketPopupCancelNegotiation popupCancel = null!;

    public MenuType currentMenu { get; private set; }

    public int? Place => currentMenu == MenuType.NONE ? null : (int)currentMenu;

    static RuntimeGlobalMarketScriptable Container => Containers.Get<RuntimeGlobalMarketScriptable>();

    protected override void OnCreated()
    {
        negotiationMenu.callbackChangeMenu = ChangeMenu;
        tabGroupMenu.onAwake = false;
        tabGroupMenu.onSelectTabChange.Add(tab =>
        {
            if (Enum.Parse<MenuType>(tab.id) is var menu && menu != currentMenu)
                ChangeMenu(menu);
        });
        // that of the menu in which he is leads back to where this begins
        foreach (var tab in tabGroupMenu.tabs)
            tab.Object.Get<Button>()!.Clicked.Add(() =>
            {
                if (tab.id == $"{currentMenu}" && Containers.Get<RuntimePagesScriptable>().Data.currentSubPage != PageOf(currentMenu))
                    ChangeMenu(currentMenu);
            });
    }

    static string PageOf(MenuType menu) => menu is MenuType.OFFERS or MenuType.REQUISITIONS ? MarketPages.List(menu) : MarketPages.Negotiations;

    /// <summary>Each visit begins anew.</summary>
    public override Task Load()
    {
        Container.ResetScriptable();
        Containers.Get<RuntimePreloadScriptable>().Data.LoadBuildingDependencies(BuildingType.GLOBALMARKET);
        Container.Data.playerBuildingId = GetBuildingId(BuildingType.GLOBALMARKET) ?? "";
        return negotiationMenu.AsyncFillMenu();
    }

    public override void FillMenu()
    {
        base.FillMenu();
        ChangeMenu(MenuType.NEGOTIATIONS);
    }

    public void ReturnTo(int place) => ChangeMenu((MenuType)place);

    /// <summary>Who composes a deal is asked first whether to give it up.</summary>
    public void ChangeMenu(MenuType menuType)
    {
        Container.Data.selectedNegotiation = null;
        if (Container.Data.IsCreating)
        {
            Container.Data.changingMenuType = menuType;
            popupCancel.Open();
        }
        else
        {
            currentMenu = menuType;
            Send(new TriggerChangeSubPage(PageOf(menuType)));
        }
        tabGroupMenu.SetSelectedTab(currentMenu, false);
    }
}
