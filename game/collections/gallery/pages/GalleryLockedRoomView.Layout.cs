namespace Vantor;

partial class GalleryLockedRoomView
{
    const float CardWidth = 440, ButtonWidth = 280;

    public static UIPage Build(SceneObject canvas)
    {
        var view = GalleryScene.CurrentGalleryView;
        var root = canvas.AddChild("locked room").FillParent();
        var content = root.AddChild("content").FillParent();
        var locked = root.Add<GalleryLockedRoomView>(one =>
        {
            one.galleryView = view;
            one.triggerUpgrade = static () =>
            {
                GameData.UpgradingBuilding.SetSelectedSaveBuilding(GalleryBuilding, GalleryScene.ReturnToCity, "");
                CityPages.OpenPopup(CityPages.UpgradePopup);
            };
            one.purchasableSlot = one.BuildOffer(content);
            one.lockedSlot = one.BuildLock(content);
        });
        GalleryPageFactory.AddGalleryInfoBar(content, view).Object.Name = "room";
        var back = content.AddIconButton(ButtonStyle.Accent, "back", GalleryScene.ReturnToCity, RoomHeaderFactory.HeaderHeight);
        back.Object.PinAt(Anchor.TopLeft, size: new(RoomHeaderFactory.HeaderHeight), offset: new(Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop))
            .Add<BackButtonUI>(one => one.button = back);
        var fade = content.AddFadeInAndOut();
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        page.onExitPage.Add(locked.OnExitPage);
        return page;
    }

    PurchasableSlot BuildOffer(SceneObject parent)
    {
        var card = AddCard(parent, "offer", "lock_white", "room_for_sale");
        var buyButton = card.AddCostButton("", width: ButtonWidth, name: "buy room");
        buyButton.PinAt(Anchor.Bottom, size: new(ButtonWidth, 64), offset: new(0, Theme.SpacingL));
        var transition = card.AddScaleTransition();
        return card.Add<PurchasableSlot>(one =>
        {
            one.buySlotButton = buyButton;
            one.slotTransition = transition;
        });
    }

    LockedSlot BuildLock(SceneObject parent)
    {
        var card = AddCard(parent, "locked", "lock", null);
        var text = card.AddEmptyText(Theme.Message);
        text.PinAt(Anchor.Bottom, size: new(CardWidth - 2 * Theme.SpacingL, 60), offset: new(0, 88));
        var transition = card.AddScaleTransition();
        var slot = card.Add<LockedSlot>(one =>
        {
            one.informationTxt = text;
            one.slotTransition = transition;
        });
        levelUpButton = card.AddActionButton(ButtonStyle.Accent,
            new LocalizedText(TextTables.Common, "upgrade_button"), slot.ClickLockedSlot, ButtonWidth, name: "upgrade").Object
            .PinAt(Anchor.Bottom, size: new(ButtonWidth, 56), offset: new(0, Theme.SpacingM));
        return slot;
    }

    SceneObject AddCard(SceneObject parent, string name, string icon, string? message)
    {
        var card = parent.AddChild(name).PinAt(Anchor.Centre, size: new(CardWidth, 246), offset: new(0, 20));
        card.Add<CachedUiLayer>();
        card.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);
        var title = card.AddEmptyText(Theme.Heading with { FontSize = 28, Align = TextAlign.Centre });
        title.PinAt(Anchor.Top, size: new(CardWidth - 2 * Theme.SpacingL, 44), offset: new(0, -Theme.SpacingM));
        roomNameTexts.Add(title);
        if (message is not null)
            card.AddText(new LocalizedText(TextTables.Gallery, message), Theme.Message)
                .PinAt(Anchor.Top, size: new(CardWidth - 2 * Theme.SpacingL, 64), offset: new(0, -70));
        else
            card.AddIcon(icon, 36).PinAt(Anchor.Top, size: new(36), offset: new(0, -58));
        return card;
    }
}
