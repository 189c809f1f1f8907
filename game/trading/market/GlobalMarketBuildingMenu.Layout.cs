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
            var shown = page.AddFadeTransition();
            var owner = root.Add<RoomPage>(roomPage => roomPage.transitions = [shown]);

            var deals = page.AddChild("own deals").FillParent();
            var dealMenu = menu.negotiationMenu = deals.Add<GlobalMarketNegotiationMenu>(component =>
            {
                component.room = room;
                var labels = deals.AddChild("tags").FillParent();
                component.interactableCanvas = labels.Add<CanvasGroup>();
                component.cells = [.. room.crates.Select(crate => GlobalMarketPlayerNegotiationCellView.Build(labels, crate, menu.OpenUpgradeView))];
            });
            dealMenu.negotiationPage = deals.ConvertToSubPage(GlobalMarketPageNames.OwnDealList, dealMenu.FillMenu);
            menu.AddHeader(page, new(TextTables.Buildings, "globalmarket_building_name"));
            menu.tabGroupMenu = page.AddTabs([.. ((MenuType[])[MenuType.NEGOTIATIONS, MenuType.OFFERS, MenuType.REQUISITIONS])
                .Select(static type => ($"{type}", StringTables.Get(TextTables.GlobalMarket, $"tab_{type}".ToLowerInvariant())))]);
            menu.tabGroupMenu.PinAt(Anchor.TopRight, size: new(TabsWidth, Theme.MinTouchSize + 8),
                offset: new(-Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop - 4));

            var pages = new List<UIBasePage> { dealMenu.negotiationPage, BuildDealTypePage(page) };
            foreach (var type in (TypeNegotiation[])[TypeNegotiation.OFFER, TypeNegotiation.REQUISITION])
            {
                var list = GlobalMarketBuyNegotiationMenu.Build(page, type);
                pages.Add(
                    list.Object.ConvertToSubPage(GlobalMarketPageNames.GetOtherPlayersDealListPageName(GlobalMarketData.GetMenuTypeByTypeNegotiation(type)),
                        list.FillMenu));
                var choice = GlobalMarketCreateNegotiationMenu.Build(page, type);
                pages.Add(choice.Object.ConvertToSubPage(GlobalMarketPageNames.GetNewDealItemListPageName(type), choice.FillMenu));
            }

            GlobalMarketBaseSetNegotiation offer = GlobalMarketBaseSetNegotiation.Build<GlobalMarketSetOffer>(page),
                wish = GlobalMarketBaseSetNegotiation.Build<GlobalMarketSetRequisition>(page);
            pages.Add(offer.Object.ConvertToSubPage(GlobalMarketPageNames.GetNewDealPricePageName(TypeNegotiation.OFFER), offer.FillMenu));
            pages.Add(wish.Object.ConvertToSubPage(GlobalMarketPageNames.GetNewDealPricePageName(TypeNegotiation.REQUISITION), wish.FillMenu));
            var view = GlobalMarketBaseNegotiationView.Build(page);
            var viewPage = view.Object.ConvertToSubPage(GlobalMarketPageNames.GetOwnDealPageName(TypeNegotiation.OFFER), view.FillMenu);
            viewPage.showOn.Add(GlobalMarketPageNames.GetOwnDealPageName(TypeNegotiation.REQUISITION));
            var buy = GlobalMarketBaseBuyNegotiationView.Build(page);
            pages.AddRange([viewPage, buy.Object.ConvertToSubPage(GlobalMarketPageNames.OtherPlayersDeal, buy.FillMenu)]);

            // draws the tabs in front of the pages, because some pages darken the whole screen
            menu.tabGroupMenu.Object.SetAsLastSibling();

            var tooLate = GlobalMarketPopupNegotiationAlreadyBeenDone.Build(root);
            menu.cancelDealPopup = GlobalMarketPopupCancelNegotiation.Build(root);
            PopupFilter.Build(root);
            dealMenu.popupNegotiationAlreadyBeenDone = buy.popupNegotiationAlreadyBeenDone = tooLate;
            view.cancelDealPopup = menu.cancelDealPopup;
            view.globalMarketNegotiationMenu = dealMenu;
            buy.globalMarketNegotiationMenu = dealMenu;
            tooLate.globalMarketNegotiationMenu = menu.cancelDealPopup.globalMarketNegotiationMenu = dealMenu;
            root.Add<UISubPagesController>(controller =>
            {
                controller.ownerPage = owner;
                controller.listenToGlobalEvents = true;
                controller.controlledPages = pages;
            });
        });
    }

    /// <summary>Builds the page on which the player decides whether a new deal sells an item or asks for one.</summary>
    static UIPage BuildDealTypePage(SceneObject page)
    {
        var root = page.AddChild("choice").FillParent();
        var veil = root.AddChild("veil").FillParent();
        veil.Add<BoxGraphic>(static shape => shape.Style = Theme.LightOverlay);
        OutsideTapCloser.AddTo(veil, Back);
        var row = root.AddRow(spacing: Theme.SpacingL, name: "choices").PinAt(Anchor.Centre, new(2 * ChoiceWidth + Theme.SpacingL, ChoiceHeight), new(0, -30));
        Choice(TypeNegotiation.OFFER, "mail_crate");
        Choice(TypeNegotiation.REQUISITION, "scout_glass");
        var close = root.AddCloseButton(Back);
        close.PinAt(Anchor.Centre, size: new(40, 42), offset: new(ChoiceWidth + 8, ChoiceHeight / 2 - 34));
        return root.ConvertToSubPage(GlobalMarketPageNames.DealTypeChoice, static () => { });

        static void Back() => Send(new TriggerChangeSubPage(GlobalMarketPageNames.OwnDealList));

        void Choice(TypeNegotiation type, string model)
        {
            var key = $"choose_{type}".ToLowerInvariant();
            row.AddBoxButton(Theme.Panel, () => Send(new TriggerChangeSubPage(GlobalMarketPageNames.GetNewDealItemListPageName(type))), key, face =>
            {
                face.AddSwingingModel(model, size: 124).PinAt(Anchor.Top, size: new(124), offset: new(0, -Theme.SpacingXS));
                face.AddText(new LocalizedText(TextTables.GlobalMarket, key), Theme.Heading with { Align = TextAlign.Centre })
                    .PinAt(Anchor.Bottom, size: new(ChoiceWidth - 30, 40), offset: new(0, 82));
                face.AddText(new LocalizedText(TextTables.GlobalMarket, $"{key}_hint"), Theme.Message with { FontSize = 16 })
                    .PinAt(Anchor.Bottom, size: new(ChoiceWidth - 40, 56), offset: new(0, Theme.SpacingL));
            }).AddClickSound().Object.SetSize(ChoiceWidth, ChoiceHeight);
        }
    }
}
