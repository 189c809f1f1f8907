namespace Vantor.UI.Kit;

/// <summary>Builds parts that several pages of the gallery share.</summary>
static class GalleryPageParts
{
    const float BarWidth = 470, BarHeight = 78, Arrow = 56;

    /// <summary>Builds the bar below the current room: its name, number of items and net worth, and the arrows to the neighbouring rooms.</summary>
    public static UIGallery RoomBar(SceneObject parent, GalleryView view)
    {
        var bar = parent.Child("room").PinAt(new(0.5f, 0), new(BarWidth, BarHeight), new(0, Theme.SpacingL));
        bar.AddBackground(Theme.Pill with { Radius = 26 });
        var left = bar.IconButton(ButtonStyle.See, "left", view.GoToPreviousRoom, Arrow, "previous room");
        left.Object.PinAt(new(0, 0.5f), new(Arrow), new(11, 0));
        var right = bar.IconButton(ButtonStyle.See, "right", view.GoToNextRoom, Arrow, "next room");
        right.Object.PinAt(new(1, 0.5f), new(Arrow), new(-11, 0));
        var name = bar.Text("", Theme.TextOnGlass with { Size = 24 });
        name.Object.PinAt(new(0.5f, 1), new(BarWidth - 2 * Arrow - 40, 34), new(0, -8));
        bar.Icon("inventory", 26).Object.PinAt(new(0.5f, 0), new(26), new(-112, 8));
        var items = bar.Text("", Theme.TextOnGlass with { Align = TextAlign.Left });
        items.Object.PinAt(new(0.5f, 0), new(70, 26), new(-60, 8));
        bar.Icon("net_worth", 28).Object.PinAt(new(0.5f, 0), new(28), new(26, 7));
        var networthText = bar.Text("", Theme.TextOnGlass with { Align = TextAlign.Left });
        networthText.Object.PinAt(new(0.5f, 0), new(84, 26));
        // the number grows to the right while it counts up
        networthText.Rect.Pivot = new(0, 0.5f);
        networthText.Rect.AnchoredPosition = new(46, 21);
        var upArrow = Mark("up");
        var downArrow = Mark("down");
        var value = networthText.Object.Add<UpdatableValue>(one => one.valueText = networthText);
        return bar.Add<UIGallery>(one =>
        {
            one.itemAmountText = items;
            one.roomNameText = name;
            one.networthValue = value;
            one.networthUpArrow = upArrow;
            one.networthDownArrow = downArrow;
            one.roomControls = [left.Object, right.Object];
        });

        SceneObject Mark(string icon)
        {
            var mark = bar.Icon(icon, 22).Object.PinAt(new(0.5f, 0), new(22), new(142, 10));
            mark.ActiveSelf = false;
            return mark;
        }
    }

    /// <summary>Builds the button that shows and hides the net worth labels over the items.</summary>
    public static void NetworthButton(SceneObject parent, GalleryView view)
    {
        ItemNetworthToggleButton toggle = null!;
        var button = parent.IconButton(ButtonStyle.See, "net_worth", () => toggle.ToggleNetworthTooltips(), 60, "net worth");
        var ring = button.Object.Child("on").FillParent(-3);
        ring.AddBackground(Theme.SelectionFrame);
        toggle = button.Object.Add<ItemNetworthToggleButton>(one =>
        {
            one.galleryView = view;
            one.buttonUI = button;
            one.networthTooltipsEnabledImage = ring;
            one.networthTooltipsDisabledImage = button.Object.Child("off");
        });
    }

    /// <summary>Builds the button with a heart, which is grey until the player likes the gallery.</summary>
    public static ToggleButtonUIBase LikeButton(SceneObject parent, UIGallery header)
    {
        const float width = 150, height = 64;
        var button = parent.Child("like").PinAt(new(1, 0), new(width, height), new(-Theme.SpacingL, Theme.SpacingL));
        button.Add<TextureLayer>();
        button.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { Radius = 22 });
        var empty = button.Icon("heart", 40);
        empty.Style = PictureStyle.Fit with { Grey = 1 };
        empty.Object.PinAt(new(0, 0.5f), new(40), new(Theme.SpacingM, 0));
        var full = button.Icon("heart", 44);
        full.Object.PinAt(new(0, 0.5f), new(44), new(Theme.SpacingM - 2, 0));
        header.likeAmountText = button.Text("", Theme.TextOnGlass with { Size = 22 });
        header.likeAmountText.Object.FillParent();
        header.likeAmountText.Rect.OffsetMin = new(60, 0);
        header.likeAmountText.Rect.OffsetMax = new(-Theme.SpacingS, 0);
        var toggle = button.Add<Toggle>(toggle => toggle.Changed.Add(isOn =>
        {
            if (!isOn)
                return;
            full.Object.LocalScale = new(0.4f);
            full.Object.TweenScale(Vector3.One, 0.35f, Ease.BackOut);
        }));
        var like = button.Add<ToggleButtonUIBase>(one =>
        {
            one.toggle = toggle;
            one.toggleOn = full.Object;
            one.toggleOff = empty.Object;
        });
        like.OnToggleValueChange.Add(UIGallery.OnLike);
        return like;
    }

    /// <summary>Builds a row for each rarity, with its name and an empty text for a number.</summary>
    public static DictionaryRarityText RarityRows(SceneObject column)
    {
        var rows = new DictionaryRarityText();
        foreach (var rarity in (ReadOnlySpan<Rarity>)[Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY])
            column.Row(row =>
            {
                row.Child("colour").SetSize(18, 18)
                    .Add<BoxGraphic>(shape => shape.Style = Theme.Dot with { Fill = HelperConvertAndFormat.GetRarityColor(rarity) });
                var name = row.Text("", Theme.Body with { Size = 17, Wraps = false });
                name.Object.SetSize(grow: 1);
                rows[rarity] = new(name, row.Text("", Theme.Number with { Size = 18, Align = TextAlign.Right }));
            }, Theme.SpacingXS, name: $"{rarity}").CentreChildren().SetSize(height: 24);
        return rows;
    }

    /// <summary>Builds a popup with a message and an OK button.</summary>
    public static UIPage MessagePopup(SceneObject canvas, string pageName, string textKey, string icon) =>
        canvas.Child(textKey).FillParent().Dialog(new(Texts.Gallery, $"{textKey}_title"), panel =>
        {
            panel.Emblem(Icons.Get(icon));
            panel.Message(new LocalizedText(Texts.Gallery, $"{textKey}_text"));
            panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "generic_ok"), ClosePopup).PressOnEnter();
        }, 480, ClosePopup).AsPage(pageName);

    public static void ClosePopup() => Send(new TriggerClosePopup());
}
