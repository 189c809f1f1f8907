namespace Vantor;

partial class GalleryVisualizationMenu
{
    public static UIPage BuildOwn(SceneObject canvas) => Build(canvas, isVisit: false);

    public static UIPage BuildVisit(SceneObject canvas) => Build(canvas, isVisit: true);

    static UIPage Build(SceneObject canvas, bool isVisit)
    {
        var view = GalleryScene.View;
        var root = canvas.Child(isVisit ? "visited gallery" : "gallery").FillParent();
        var content = root.Child("content").FillParent();
        var menu = root.Add<GalleryVisualizationMenu>(menu =>
        {
            menu.buildingType = BuildingType.GALLERY;
            menu.fromOutCity = true;
            menu.SetUnload(GalleryPages.Scene);
            menu.BuildCard(root);
            if (isVisit)
                menu.visitingCityView = VisitingCityView.BuildOwnerCard(content);
            else
                menu.BuildHeader(content, new(Texts.Buildings, "gallery_building_name"));
            menu.header = GalleryPageParts.RoomBar(content, view);
        });
        var topOffset = isVisit ? Theme.SpacingM : RoomHeader.Top;
        var tools = content.Column(null, Theme.SpacingS, name: "tools").PinAt(new(1, 1), new(60, 280), new(-Theme.SpacingL, -topOffset));
        tools.IconButton(ButtonStyle.See, "photo", GoToPhotoGallery, 60, "photo");
        GalleryPageParts.NetworthButton(tools, view);
        if (isVisit)
        {
            menu.header.toggleLike = GalleryPageParts.LikeButton(content, menu.header);
            root.Add<GalleryVisitView>();
            var back = content.IconButton(ButtonStyle.Go, "back", menu.OnBackButtonClicked, 64);
            back.Object.PinAt(Vector2.Zero, new(64), new(Theme.SpacingL)).Add<BackButtonUI>(one => one.button = back);
        }
        else
        {
            content.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Gallery, "furnish"), GoToEditMode, 190, 64, "furnish").Object
                .PinAt(new(1, 0), new(190, 64), new(-Theme.SpacingL, Theme.SpacingL));
            menu.newSkinsBadge = tools.IconButton(ButtonStyle.See, "paint", static () => Send(new TriggerChangePage(GalleryPages.Skins)), 60, "restyle").Object
                .Badge("!").Object.Parent!;
            GallerySpecialistInfo.Build(content, RoomHeader.Top + 228);
        }
        var fade = content.Fade();
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        page.onEnterPage.Add(menu.FillMenu);
        page.onExitPage.Add(menu.OnExitPage);
        return page;
    }

    void BuildCard(SceneObject parent)
    {
        var window = parent.Child("find").FillParent();
        var background = window.Child("veil").FillParent();
        background.Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
        var card = window.LargeItemCard();
        card.Object.PinAt(new(0.5f), ItemCardFactory.LargeSize);
        // the item's net worth in this room takes the place of its price
        card.txtPrice = null;
        var networth = card.Object.Child("worth").PinAt(new(0.5f, 0), new(ItemCardFactory.LargeSize.X - 28, 42), new(0, Theme.SpacingM));
        networth.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { Radius = 16, Fill = Theme.Glass.WithAlpha(1) });
        var number = networth.Text("", Theme.TextOnGlass with { Size = 19 });
        number.Object.FillParent(2);
        var bonus = networth.Child("bonus").PinAt(new(1, 1), new(74, 30), new(10, 14));
        bonus.Add<BoxGraphic>(static shape => shape.Style = Theme.Badge with { Fill = Theme.GreenBelow });
        var percent = bonus.Text("", Theme.TextOnGlass with { Size = 15 });
        percent.Object.FillParent(4);
        galleryItem = card.Object.Add<UIGalleryItem>(one =>
        {
            one.networthText = number;
            one.bonusObject = bonus;
            one.bonusText = percent;
        });
        var transition = parent.AddWindowTransition(window, card.Object).AddSounds();
        var page = window.Add<UIPage>(page => page.transitions = [transition]);
        popupItemCardView = parent.Add<PopupItemCardView>(popup =>
        {
            popup.uiItemCard = card;
            popup.page = page;
        });
        var close = card.Object.CloseButton(popupItemCardView.ClosePopup);
        close.Object.PinAt(Vector2.One, new(50, 52), new(12, 12));
        OutsideTapCloser.AddTo(background, close.Click);
    }
}
