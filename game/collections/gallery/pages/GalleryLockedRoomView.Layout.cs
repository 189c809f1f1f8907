namespace Vantor;

partial class GalleryLockedRoomView
{
    const float CardWidth = 440, CardContentWidth = CardWidth - 2 * Theme.SpacingL, ButtonWidth = 280;

    public static UIPage Build(SceneObject canvas)
    {
        var galleryView = GalleryScene.CurrentGalleryView;
        var root = canvas.AddChild("locked room").FillParent();
        var content = root.AddChild("content").FillParent();
        var lockedRoomView = root.Add<GalleryLockedRoomView>(view =>
        {
            view.galleryView = galleryView;
            view.triggerUpgrade = OpenUpgradePopup;

            // only one of these two cards is visible at a time
            view.purchasableSlot = view.BuildOffer(content);
            view.lockedSlot = view.BuildLock(content);
        });
        GalleryPageFactory.AddGalleryInfoBar(content, galleryView);
        BuildBackButton(content);

        var fade = content.AddFadeInAndOut();
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        page.onExitPage.Add(lockedRoomView.OnExitPage);
        return page;
    }

    static void OpenUpgradePopup()
    {
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(GalleryBuilding, GalleryScene.ReturnToCity, "");
        CityPages.OpenPopup(CityPages.UpgradePopup);
    }

    static void BuildBackButton(SceneObject content)
    {
        const float size = RoomHeaderFactory.HeaderHeight;
        var back = content.AddIconButton(ButtonStyle.Accent, "back", GalleryScene.ReturnToCity, size);
        back.Object.PinAt(Anchor.TopLeft, size: new(size), offset: new(Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop));
        back.Object.Add<BackButtonUI>(backKey => backKey.button = back);
    }

    /// <summary>Builds the card for a room that the player can buy now: a message, and a button with the price.</summary>
    PurchasableSlot BuildOffer(SceneObject parent)
    {
        var card = AddCard(parent, "offer");
        var message = card.AddText(new LocalizedText(TextTables.Gallery, "room_for_sale"), Theme.Message);
        message.PinAt(Anchor.Top, size: new(CardContentWidth, 64), offset: new(0, -70));
        var buyButton = card.AddCostButton(label: "", width: ButtonWidth, name: "buy room");
        buyButton.PinAt(Anchor.Bottom, size: new(ButtonWidth, 64), offset: new(0, Theme.SpacingL));

        // shows the card while the room is for sale
        var transition = card.AddScaleTransition();
        return card.Add<PurchasableSlot>(slot =>
        {
            slot.buySlotButton = buyButton;
            slot.slotTransition = transition;
        });
    }

    /// <summary>
    /// Builds the card for a room that needs a higher level of the gallery: a padlock, the required level, and a button that upgrades the gallery.
    /// </summary>
    LockedSlot BuildLock(SceneObject parent)
    {
        var card = AddCard(parent, "locked");
        card.AddIcon("lock", 36).PinAt(Anchor.Top, size: new(36), offset: new(0, -58));
        var requiredLevel = card.AddEmptyText(Theme.Message);
        requiredLevel.PinAt(Anchor.Bottom, size: new(CardContentWidth, 60), offset: new(0, 88));

        // shows the card while the room is locked
        var transition = card.AddScaleTransition();
        var slot = card.Add<LockedSlot>(slot =>
        {
            slot.informationTxt = requiredLevel;
            slot.slotTransition = transition;
        });

        var upgradeText = new LocalizedText(TextTables.Common, "upgrade_button");
        var upgradeButton = card.AddActionButton(ButtonStyle.Accent, upgradeText, slot.ClickLockedSlot, width: ButtonWidth, name: "upgrade");
        upgradeButton.PinAt(Anchor.Bottom, size: new(ButtonWidth, 56), offset: new(0, Theme.SpacingM));

        // hidden at the highest level
        levelUpButton = upgradeButton.Object;
        return slot;
    }

    /// <summary>Builds a card with the room's name as its title.</summary>
    SceneObject AddCard(SceneObject parent, string name)
    {
        var card = parent.AddChild(name).PinAt(Anchor.Centre, size: new(CardWidth, 246), offset: new(0, 20));
        card.Add<CachedUiLayer>();
        card.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);
        var title = card.AddEmptyText(Theme.Heading with { FontSize = 28, Align = TextAlign.Centre });
        title.PinAt(Anchor.Top, size: new(CardContentWidth, 44), offset: new(0, -Theme.SpacingM));
        roomNameTexts.Add(title);
        return card;
    }
}
