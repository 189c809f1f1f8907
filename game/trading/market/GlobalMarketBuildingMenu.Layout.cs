namespace Vantor.UI;

partial class GlobalMarketBuildingMenu
{
    const float TabsWidth = 620, ChoiceWidth = 330, ChoiceHeight = 250;

    public static GlobalMarketBuildingMenu Build(SceneObject canvas, GlobalMarketRoom room)
    {
        var root = canvas.AddChild("market hall").FillParent();
        return root.Add<GlobalMarketBuildingMenu>(menu =>
        {
            var page = root.AddChild("page").FillParent();
            var pageTransition = page.AddFadeTransition();
            var ownerPage = root.Add<RoomPage>(roomPage => roomPage.transitions = [pageTransition]);
            menu.BuildOwnDealList(page, room);
            menu.AddHeader(page, new(TextTables.Buildings, "globalmarket_building_name"));
            menu.BuildTabs(page);
            var subPages = menu.BuildSubPages(root, page);

            // opens when TriggerOpenFilter is sent
            PopupFilter.Build(root);

            // draws the tabs in front of the sub-pages, because some sub-pages darken the whole screen
            menu.tabGroupMenu.Object.SetAsLastSibling();
            AddSubPageSwitcher(root, ownerPage, subPages);
        });
    }

    /// <summary>Shows one sub-page at a time. TriggerChangeSubPage opens another one by its name.</summary>
    static void AddSubPageSwitcher(SceneObject root, UIBasePage ownerPage, List<UIBasePage> subPages) => root.Add<UISubPagesController>(controller =>
    {
        controller.ownerPage = ownerPage;
        controller.listenToGlobalEvents = true;
        controller.controlledPages = subPages;
    });

    /// <summary>Builds the list of the player's own deals, with a label for each crate in the room.</summary>
    void BuildOwnDealList(SceneObject page, GlobalMarketRoom room)
    {
        var list = page.AddChild("own deals").FillParent();
        negotiationMenu = list.Add<GlobalMarketNegotiationMenu>(menu =>
        {
            menu.room = room;
            var labelLayer = list.AddChild("tags").FillParent();

            // the menu makes all labels ignore taps while it waits for the server
            menu.interactableCanvas = labelLayer.Add<CanvasGroup>();
            menu.cells = Array.ConvertAll(room.crates, crate => GlobalMarketPlayerNegotiationCellView.Build(labelLayer, crate, OpenUpgradeView));
        });

        negotiationMenu.negotiationPage = list.ConvertToSubPage(GlobalMarketPageNames.OwnDealList, onEntered: negotiationMenu.FillMenu);
    }

    void BuildTabs(SceneObject page)
    {
        const float tabsHeight = Theme.MinTouchSize + 8;
        const float distanceFromTop = RoomHeaderFactory.HeaderDistanceFromTop + 4;
        tabGroupMenu = page.AddTabs(GetIdAndTitle(MenuType.NEGOTIATIONS), GetIdAndTitle(MenuType.OFFERS), GetIdAndTitle(MenuType.REQUISITIONS));
        tabGroupMenu.PinAt(Anchor.TopRight, size: new(TabsWidth, tabsHeight), offset: new(-Theme.SpacingL, -distanceFromTop));

        static (string Id, string Title) GetIdAndTitle(MenuType menu) =>
            ($"{menu}", StringTables.Get(TextTables.GlobalMarket, $"tab_{menu}".ToLowerInvariant()));
    }

    /// <summary>Builds all pages of the global market. Only one of them is visible at a time, most of them with the shade behind it.</summary>
    List<UIBasePage> BuildSubPages(SceneObject root, SceneObject page)
    {
        var shadePage = BuildShade(page);
        List<UIPage> subPages = [BuildDealTypePage(page)];
        AddListPages(page, TypeNegotiation.OFFER, subPages);
        AddListPages(page, TypeNegotiation.REQUISITION, subPages);
        AddPricePage<GlobalMarketSetOffer>(page, TypeNegotiation.OFFER, subPages);
        AddPricePage<GlobalMarketSetRequisition>(page, TypeNegotiation.REQUISITION, subPages);
        AddDealPages(root, page, subPages);
        subPages.ForEach(LetGrowWhenOpened);

        // these two cover the whole screen, so they don't grow
        subPages.InsertRange(0, [negotiationMenu.negotiationPage, shadePage]);
        subPages.ForEach(KeepVisibleUntilNextPageIsShown);
        return [.. subPages];
    }

    /// <summary>Builds the shade behind all pages that lead to a deal. It is a page of its own, so that the room doesn't become bright between two of them.
    /// </summary>
    static UIPage BuildShade(SceneObject page)
    {
        var shade = page.AddChild("shade").FillParent();
        shade.Add<BoxGraphic>(static shape => shape.Style = Theme.LightOverlay);

        // the shade opens and closes with all pages whose names are in showOn
        var shadePage = shade.ConvertToSubPage(GlobalMarketPageNames.DealTypeChoice, onEntered: static () => { });
        shadePage.showOn.Add(GlobalMarketPageNames.OtherPlayersDeal);
        foreach (var dealType in (TypeNegotiation[])[TypeNegotiation.OFFER, TypeNegotiation.REQUISITION])
        {
            shadePage.showOn.Add(GlobalMarketPageNames.GetNewDealItemListPageName(dealType));
            shadePage.showOn.Add(GlobalMarketPageNames.GetNewDealPricePageName(dealType));
            shadePage.showOn.Add(GlobalMarketPageNames.GetOwnDealPageName(dealType));
        }

        return shadePage;
    }

    /// <summary>Lets a page grow a little while it appears, and shrink while it disappears.</summary>
    static void LetGrowWhenOpened(UIPage subPage)
    {
        const float hiddenScale = 0.86f, seconds = 0.25f;
        var scaleTransition = subPage.Object.Add<ScaleTransition>(static transition =>
        {
            transition.scaleRefs = [new(hiddenScale), Vector3.One];
            transition.movementTime = seconds;
            transition.tweenType = Ease.SmallBackOut;
        });

        // all pages are closed at first
        scaleTransition.SetState(doEnable: false);
        subPage.transitions = [.. subPage.transitions, scaleTransition];
    }

    /// <summary>Lets a closing page stay visible until the next one covers it. Otherwise, the empty room would be seen between them.</summary>
    static void KeepVisibleUntilNextPageIsShown(UIBasePage subPage)
    {
        const float secondsPerFade = 0.14f;
        var fade = subPage.Object.Get<CanvasGroupTransition>()!;
        fade.movementTime = secondsPerFade;
        fade.exitDelay = secondsPerFade;
    }

    /// <summary>Adds the list of other players' deals of one type, and the list from which the player chooses the item for a new deal of this type.</summary>
    static void AddListPages(SceneObject page, TypeNegotiation dealType, List<UIPage> subPages)
    {
        var marketTab = GlobalMarketData.GetMenuTypeByTypeNegotiation(dealType);
        var dealListName = GlobalMarketPageNames.GetOtherPlayersDealListPageName(marketTab);
        var dealList = GlobalMarketBuyNegotiationMenu.Build(page, dealType);
        subPages.Add(dealList.Object.ConvertToSubPage(dealListName, onEntered: dealList.FillMenu));

        var itemListName = GlobalMarketPageNames.GetNewDealItemListPageName(dealType);
        var itemList = GlobalMarketCreateNegotiationMenu.Build(page, dealType);
        subPages.Add(itemList.Object.ConvertToSubPage(itemListName, onEntered: itemList.FillMenu));
    }

    /// <summary>Adds the page on which the player sets the price of a new deal.</summary>
    static void AddPricePage<T>(SceneObject page, TypeNegotiation dealType, List<UIPage> subPages) where T : GlobalMarketBaseSetNegotiation, new()
    {
        var pricePageName = GlobalMarketPageNames.GetNewDealPricePageName(dealType);
        var pricePage = GlobalMarketBaseSetNegotiation.Build<T>(page);
        subPages.Add(pricePage.Object.ConvertToSubPage(pricePageName, onEntered: pricePage.FillMenu));
    }

    /// <summary>Adds the pages that show one deal of the player or of another player, and the popups that these pages open.</summary>
    void AddDealPages(SceneObject root, SceneObject page, List<UIPage> subPages)
    {
        // this page shows the player's own offers and requests, and has a name for each of them
        var ownDeal = GlobalMarketBaseNegotiationView.Build(page);
        var ownDealPage = ownDeal.Object.ConvertToSubPage(GlobalMarketPageNames.GetOwnDealPageName(TypeNegotiation.OFFER), onEntered: ownDeal.FillMenu);
        ownDealPage.showOn.Add(GlobalMarketPageNames.GetOwnDealPageName(TypeNegotiation.REQUISITION));
        subPages.Add(ownDealPage);

        var otherPlayersDeal = GlobalMarketBaseBuyNegotiationView.Build(page);
        subPages.Add(otherPlayersDeal.Object.ConvertToSubPage(GlobalMarketPageNames.OtherPlayersDeal, onEntered: otherPlayersDeal.FillMenu));

        BuildDealPopups(root, ownDeal, otherPlayersDeal);
    }

    /// <summary>Builds the popups about a deal that another player has already accepted, and about one that the player cancels.</summary>
    void BuildDealPopups(SceneObject root, GlobalMarketBaseNegotiationView ownDeal, GlobalMarketBaseBuyNegotiationView otherPlayersDeal)
    {
        var alreadyAcceptedPopup = GlobalMarketPopupNegotiationAlreadyBeenDone.Build(root);
        cancelDealPopup = GlobalMarketPopupCancelNegotiation.Build(root);

        // gives each page the popup that it opens
        negotiationMenu.popupNegotiationAlreadyBeenDone = alreadyAcceptedPopup;
        otherPlayersDeal.popupNegotiationAlreadyBeenDone = alreadyAcceptedPopup;
        ownDeal.cancelDealPopup = cancelDealPopup;

        // all of them use negotiationMenu to change deals or to open another menu
        ownDeal.globalMarketNegotiationMenu = negotiationMenu;
        otherPlayersDeal.globalMarketNegotiationMenu = negotiationMenu;
        alreadyAcceptedPopup.globalMarketNegotiationMenu = negotiationMenu;
        cancelDealPopup.globalMarketNegotiationMenu = negotiationMenu;
    }

    /// <summary>Builds the page on which the player decides whether a new deal sells an item or asks for one.</summary>
    static UIPage BuildDealTypePage(SceneObject page)
    {
        var root = page.AddChild("choice").FillParent();
        var tapArea = root.AddChild("outside").FillParent();
        tapArea.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        OutsideTapCloser.AddTo(tapArea, ReturnToOwnDeals);

        var row = root.AddRow(spacing: Theme.SpacingL, name: "choices");
        row.PinAt(Anchor.Centre, size: new(2 * ChoiceWidth + Theme.SpacingL, ChoiceHeight), offset: new(0, -30));
        AddDealTypeButton(row, TypeNegotiation.OFFER, "mail_crate");
        AddDealTypeButton(row, TypeNegotiation.REQUISITION, "scout_glass");

        // the cross is at the upper right corner of the right button
        var closeButton = root.AddCloseButton(ReturnToOwnDeals);
        closeButton.PinAt(Anchor.Centre, size: new(40, 42), offset: new(ChoiceWidth + 8, ChoiceHeight / 2 - 34));

        // the page always looks the same, so there is nothing to update when it opens
        return root.ConvertToSubPage(GlobalMarketPageNames.DealTypeChoice, onEntered: static () => { });
    }

    static void ReturnToOwnDeals() => Send(new TriggerChangeSubPage(GlobalMarketPageNames.OwnDealList));

    /// <summary>Adds a large button with a picture, the type of the deal, and an explanation. It opens the list of items for a new deal.</summary>
    static void AddDealTypeButton(SceneObject row, TypeNegotiation dealType, string modelName)
    {
        var textKey = $"choose_{dealType}".ToLowerInvariant();
        var nextPageName = GlobalMarketPageNames.GetNewDealItemListPageName(dealType);
        var button = row.AddBoxButton(Theme.Panel, onClick: () => Send(new TriggerChangeSubPage(nextPageName)), name: textKey,
            buildContent: face => BuildDealTypeContent(face, modelName, textKey));
        button.AddClickSound().Object.SetSize(ChoiceWidth, ChoiceHeight);
    }

    static void BuildDealTypeContent(SceneObject face, string modelName, string textKey)
    {
        const float modelSize = 124;
        face.AddSwingingModel(modelName, modelSize).PinAt(Anchor.Top, size: new(modelSize), offset: new(0, -Theme.SpacingXS));

        var title = face.AddText(new LocalizedText(TextTables.GlobalMarket, textKey), Theme.Heading with { Align = TextAlign.Centre });
        title.PinAt(Anchor.Bottom, size: new(ChoiceWidth - 30, 40), offset: new(0, 82));

        var explanation = face.AddText(new LocalizedText(TextTables.GlobalMarket, $"{textKey}_hint"), Theme.Message with { FontSize = 16 });
        explanation.PinAt(Anchor.Bottom, size: new(ChoiceWidth - 40, 56), offset: new(0, Theme.SpacingL));
    }
}
