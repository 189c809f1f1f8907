namespace Vantor;

partial class GalleryVisualizationMenu
{
    public static UIPage BuildOwnGallery(SceneObject canvas) => BuildPage(canvas, isVisit: false);

    public static UIPage BuildVisitedGallery(SceneObject canvas) => BuildPage(canvas, isVisit: true);

    static UIPage BuildPage(SceneObject canvas, bool isVisit)
    {
        var view = GalleryScene.CurrentGalleryView;
        var root = canvas.AddChild(isVisit ? "visited gallery" : "gallery").FillParent();
        var content = root.AddChild("content").FillParent();
        var menu = root.Add<GalleryVisualizationMenu>(menu =>
        {
            menu.buildingType = BuildingType.GALLERY;
            menu.ReturnToCitySceneWhenLeaving();
            menu.BuildCard(root);
            menu.BuildHeader(content, isVisit);
            menu.header = GalleryPageFactory.AddGalleryInfoBar(content, view);
        });

        var tools = AddTools(content, view, distanceFromTop: isVisit ? Theme.SpacingM : RoomHeaderFactory.HeaderDistanceFromTop);
        if (isVisit)
            menu.AddVisitorButtons(content);
        else
            menu.AddOwnerButtons(content, tools);

        var fade = content.AddFadeInAndOut();
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        page.onEnterPage.Add(menu.FillMenu);
        page.onExitPage.Add(menu.OnExitPage);
        return page;
    }

    /// <summary>Makes the game replace the gallery's own scene by the city's scene when the player leaves the gallery.</summary>
    void ReturnToCitySceneWhenLeaving()
    {
        fromOutCity = true;
        SetUnload(GalleryPageNames.SceneName);
    }

    /// <summary>Builds the sign with the owner's name or, in the player's own gallery, the usual header of a building.</summary>
    void BuildHeader(SceneObject content, bool isVisit)
    {
        if (isVisit)
            visitingCityView = VisitingCityView.AddOwnerCard(content);
        else
            this.AddHeader(content, new(TextTables.Buildings, "gallery_building_name"));
    }

    /// <summary>Adds the column with the buttons for the photo mode and the net worth labels.</summary>
    static SceneObject AddTools(SceneObject content, GalleryView view, float distanceFromTop)
    {
        var tools = content.AddColumn(spacing: Theme.SpacingS, name: "tools");
        tools.PinAt(Anchor.TopRight, size: new(60, 280), offset: new(-Theme.SpacingL, -distanceFromTop));
        tools.AddIconButton(ButtonStyle.Navigation, "photo", GoToPhotoGallery, size: 60, name: "photo");
        GalleryPageFactory.AddNetworthToggleButton(tools, view);
        return tools;
    }

    /// <summary>Adds the buttons that like the gallery of another player and leave it.</summary>
    void AddVisitorButtons(SceneObject content)
    {
        header.toggleLike = GalleryPageFactory.AddLikeButton(content, header);
        Object.Add<GalleryVisitView>();
        var back = content.AddIconButton(ButtonStyle.Accent, "back", OnBackButtonClicked, size: 64);
        back.Object.PinAt(Anchor.BottomLeft, size: new(64), offset: new(Theme.SpacingL));
        back.Object.Add<BackButtonUI>(backKey => backKey.button = back);
    }

    /// <summary>Adds the buttons that edit the room and change its skins, and the specialist.</summary>
    void AddOwnerButtons(SceneObject content, SceneObject tools)
    {
        content.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Gallery, "furnish"), GoToEditMode, width: 190, height: 64, name: "furnish")
            .PinAt(Anchor.BottomRight, size: new(190, 64), offset: new(-Theme.SpacingL, Theme.SpacingL));
        var skinsButton = tools.AddIconButton(ButtonStyle.Navigation, "paint", OpenSkins, size: 60, name: "restyle");
        newSkinsBadge = skinsButton.Object.AddExclamationBadge();
        GallerySpecialistInfo.Build(content, top: RoomHeaderFactory.HeaderDistanceFromTop + 228);
    }

    static void OpenSkins() => Send(new TriggerChangePage(GalleryPageNames.RoomSkins));

    /// <summary>Builds the large card that opens when the player taps an item. A tap beside the card closes it.</summary>
    void BuildCard(SceneObject parent)
    {
        var window = parent.AddChild("find").FillParent();
        var background = window.AddChild("veil").FillParent();
        background.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        var card = window.AddLargeItemCard();
        card.PinAt(Anchor.Centre, size: ItemCardFactory.LargeCardSize);

        // the card shows the item's net worth in this room instead of its price
        card.txtPrice = null;
        galleryItem = AddNetworth(card.Object);

        var transition = parent.AddWindowTransition(fadingWindow: window, growingPanel: card.Object).AddWindowSounds();
        var page = window.Add<UIPage>(page => page.transitions = [transition]);
        popupItemCardView = parent.Add<PopupItemCardView>(popup =>
        {
            popup.uiItemCard = card;
            popup.page = page;
        });

        var close = card.Object.AddCloseButton(popupItemCardView.ClosePopup);
        close.PinAt(Anchor.TopRight, size: new(50, 52), offset: new(12, 12));
        OutsideTapCloser.AddTo(area: background, onClose: close.Click);
    }

    /// <summary>Adds the item's net worth at the lower edge of the card, with a badge for the room's bonus.</summary>
    static UIGalleryItem AddNetworth(SceneObject card)
    {
        const float distanceFromSides = 14;
        var width = ItemCardFactory.LargeCardSize.X - 2 * distanceFromSides;
        var networth = card.AddChild("worth").PinAt(Anchor.Bottom, size: new(width, 42), offset: new(0, Theme.SpacingM));
        networth.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { CornerRadius = 16, FillColour = Theme.DarkGlass.WithAlpha(1) });
        var number = networth.AddEmptyText(Theme.TextOnGlass with { FontSize = 19 });
        number.FillParent(margin: 2);

        // the badge extends beyond the upper right corner
        var bonus = networth.AddChild("bonus").PinAt(Anchor.TopRight, size: new(74, 30), offset: new(10, 14));
        bonus.Add<BoxGraphic>(static shape => shape.Style = Theme.Badge with { FillColour = Theme.GreenBottom });
        var percent = bonus.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
        percent.FillParent(margin: 4);
        return card.Add<UIGalleryItem>(item =>
        {
            item.networthText = number;
            item.bonusObject = bonus;
            item.bonusText = percent;
        });
    }
}
