namespace Vantor;

partial class GalleryLockedRoomView
{
    const float Width = 440, ButtonWidth = 280;

    public static UIPage Build(SceneObject canvas)
    {
        var view = GalleryScene.View;
        var root = canvas.Child("locked room").FillParent();
        var content = root.Child("content").FillParent();
        var locked = root.Add<GalleryLockedRoomView>(one =>
        {
            one.galleryView = view;
            one.triggerUpgrade = static () =>
            {
                DataContainers.Get<RuntimeUpgradingBuildingScriptable>().Data.SetSelectedSaveBuilding(Building, GalleryScene.LeaveForCity, "");
                CityPages.OpenPopup(CityPages.Upgrade);
            };
            one.purchasableSlot = one.BuildOffer(content);
            one.lockedSlot = one.BuildLock(content);
        });
        GalleryPageParts.RoomBar(content, view).Object.Name = "room";
        var back = content.IconButton(ButtonStyle.Go, "back", GalleryScene.LeaveForCity, RoomHeader.Height);
        back.Object.PinAt(new(0, 1), new(RoomHeader.Height), new(Theme.SpacingL, -RoomHeader.Top)).Add<BackButtonUI>(one => one.button = back);
        var fade = content.Fade();
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        page.onExitPage.Add(locked.OnExitPage);
        return page;
    }

    PurchasableSlot BuildOffer(SceneObject parent)
    {
        var card = Card(parent, "offer", "lock_white", "room_for_sale");
        var buyButton = card.CostButton("", width: ButtonWidth, name: "buy room");
        buyButton.Object.PinAt(new(0.5f, 0), new(ButtonWidth, 64), new(0, Theme.SpacingL));
        var transition = card.AddScaleTransition();
        return card.Add<PurchasableSlot>(one =>
        {
            one.buySlotButton = buyButton;
            one.slotTransition = transition;
        });
    }

    LockedSlot BuildLock(SceneObject parent)
    {
        var card = Card(parent, "locked", "lock", null);
        var text = card.Text("", Theme.Message);
        text.Object.PinAt(new(0.5f, 0), new(Width - 2 * Theme.SpacingL, 60), new(0, 88));
        var transition = card.AddScaleTransition();
        var slot = card.Add<LockedSlot>(one =>
        {
            one.informationTxt = text;
            one.slotTransition = transition;
        });
        levelUpButton = card.ActionButton(ButtonStyle.Go,
            new LocalizedText(Texts.Base, "upgrade_button"), slot.ClickLockedSlot, ButtonWidth, name: "upgrade").Object
            .PinAt(new(0.5f, 0), new(ButtonWidth, 56), new(0, Theme.SpacingM));
        return slot;
    }

    SceneObject Card(SceneObject parent, string name, string icon, string? message)
    {
        var card = parent.Child(name).PinAt(new(0.5f), new(Width, 246), new(0, 20));
        card.Add<TextureLayer>();
        card.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);
        var title = card.Text("", Theme.Heading with { Size = 28, Align = TextAlign.Centre });
        title.Object.PinAt(new(0.5f, 1), new(Width - 2 * Theme.SpacingL, 44), new(0, -Theme.SpacingM));
        roomNameTexts.Add(title);
        if (message is not null)
            card.Text(new LocalizedText(Texts.Gallery, message), Theme.Message).Object.PinAt(new(0.5f, 1), new(Width - 2 * Theme.SpacingL, 64), new(0, -70));
        else
            card.Icon(icon, 36).Object.PinAt(new(0.5f, 1), new(36), new(0, -58));
        return card;
    }
}
