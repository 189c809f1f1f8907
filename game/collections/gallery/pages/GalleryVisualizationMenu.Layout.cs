namespace Vantor;

partial class GalleryVisualizationMenu
{
    public static UIPage BuildOwn(SceneObject canvas) => Build(canvas, isVisit: false);

    public static UIPage BuildVisit(SceneObject canvas) => Build(canvas, isVisit: true);

    static UIPage Build(SceneObject canvas, bool isVisit)
    {
        var view = GalleryScene.View;
        var home = canvas.Child(isVisit ? "visited gallery" : "gallery").Filling();
        var content = home.Child("content").Filling();
        var menu = home.Add<GalleryVisualizationMenu>(menu =>
        {
            menu.buildingType = BuildingType.GALLERY;
            menu.fromOutCity = true;
            menu.SetUnload(GalleryPages.Scene);
            menu.BuildCard(home);
            if (isVisit)
                menu.visitingCityView = VisitingCityView.BuildHost(content);
            else
                menu.BuildHead(content, new(Texts.Buildings, "gallery_building_name"));
            menu.header = GalleryParts.RoomBar(content, view);
        });
        var top = isVisit ? Theme.Room : RoomHead.Top;
        var tools = content.Column(null, Theme.Space, name: "tools").Pinned(new(1, 1), new(60, 280), new(-Theme.Wide, -top));
        tools.IconButton(Style.See, "photo", GoToPhotoGallery, 60, "photo");
        GalleryParts.NetworthButton(tools, view);
        if (isVisit)
        {
            menu.header.toggleLike = GalleryParts.LikeButton(content, menu.header);
            home.Add<GalleryVisitView>();
            var back = content.IconButton(Style.Go, "back", menu.OnBackButtonClicked, 64);
            back.Object.Pinned(Vector2.Zero, new(64), new(Theme.Wide)).Add<BackButtonUI>(one => one.button = back);
        }
        else
        {
            content.ActionButton(Style.Go, new LocalizedText(Texts.Gallery, "furnish"), GoToEditMode, 190, 64, "furnish").Object.Pinned(new(1, 0), new(190, 64), new(-Theme.Wide, Theme.Wide));
            menu.restyleMark = tools.IconButton(Style.See, "paint", static () => Send(new TriggerChangePage(GalleryPages.Skins)), 60, "restyle").Object.Badge("!").Object.Parent!;
            GallerySpecialistInfo.Build(content, RoomHead.Top + 228);
        }
        var shown = content.Fade();
        var page = home.Add<UIPage>(page => page.transitions = [shown]);
        page.onEnterPage.Add(menu.FillMenu);
        page.onExitPage.Add(menu.OnExitPage);
        return page;
    }

    void BuildCard(SceneObject home)
    {
        var window = home.Child("find").Filling();
        var veil = window.Child("veil").Filling();
        veil.Add<Shape>(static shape => shape.Style = Theme.Veil);
        var card = window.LargeItemCard();
        card.Object.Pinned(new(0.5f), ItemCards.LargeSize);
        // the item's net worth in this room takes the place of its price
        card.txtPrice = null;
        var worth = card.Object.Child("worth").Pinned(new(0.5f, 0), new(ItemCards.LargeSize.X - 28, 42), new(0, Theme.Room));
        worth.Add<Shape>(static shape => shape.Style = Theme.Pill with { Radius = 16, Fill = Theme.Glass.WithAlpha(1) });
        var number = worth.Text("", Theme.OnGlass with { Size = 19 });
        number.Object.Filling(2);
        var bonus = worth.Child("bonus").Pinned(new(1, 1), new(74, 30), new(10, 14));
        bonus.Add<Shape>(static shape => shape.Style = Theme.Badge with { Fill = Theme.GreenBelow });
        var percent = bonus.Text("", Theme.OnGlass with { Size = 15 });
        percent.Object.Filling(4);
        galleryItem = card.Object.Add<UIGalleryItem>(one =>
        {
            one.networthText = number;
            one.bonusObject = bonus;
            one.bonusText = percent;
        });
        var shown = home.Appearing(window, card.Object).Heard();
        var page = window.Add<UIPage>(page => page.transitions = [shown]);
        popupItemCardView = home.Add<PopupItemCardView>(popup =>
        {
            popup.uiItemCard = card;
            popup.page = page;
        });
        var close = card.Object.CloseButton(popupItemCardView.ClosePopup);
        close.Object.Pinned(Vector2.One, new(50, 52), new(12, 12));
        Outside.Closes(veil, close.Click);
    }
}
