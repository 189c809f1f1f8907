namespace Vantor.UI.Kit;

/// <summary>Builds parts that several pages of the gallery share.</summary>
static class GalleryPageFactory
{
    const float BarWidth = 470, BarHeight = 78, ArrowSize = 56;

    /// <summary>Builds the bar below the current room: its name, number of items and net worth, and the arrows to the neighbouring rooms.</summary>
    public static UIGallery AddGalleryInfoBar(SceneObject parent, GalleryView view)
    {
        var bar = parent.AddChild("room").PinAt(Anchor.Bottom, size: new(BarWidth, BarHeight), offset: new(0, Theme.SpacingL));
        bar.AddBackground(Theme.Pill with { CornerRadius = 26 });
        var left = bar.AddIconButton(ButtonStyle.Navigation, "left", view.GoToPreviousRoom, ArrowSize, "previous room");
        left.PinAt(Anchor.Left, size: new(ArrowSize), offset: new(11, 0));
        var right = bar.AddIconButton(ButtonStyle.Navigation, "right", view.GoToNextRoom, ArrowSize, "next room");
        right.PinAt(Anchor.Right, size: new(ArrowSize), offset: new(-11, 0));
        var name = bar.AddEmptyText(Theme.TextOnGlass with { FontSize = 24 });
        name.PinAt(Anchor.Top, size: new(BarWidth - 2 * ArrowSize - 40, 34), offset: new(0, -8));
        bar.AddIcon("inventory", 26).PinAt(Anchor.Bottom, size: new(26), offset: new(-112, 8));
        var items = bar.AddEmptyText(Theme.TextOnGlass with { Align = TextAlign.Left });
        items.PinAt(Anchor.Bottom, size: new(70, 26), offset: new(-60, 8));
        bar.AddIcon("net_worth", 28).PinAt(Anchor.Bottom, size: new(28), offset: new(26, 7));
        var networthText = bar.AddEmptyText(Theme.TextOnGlass with { Align = TextAlign.Left });
        networthText.PinAt(Anchor.Bottom, size: new(84, 26));

        // keeps the left end of the number in place while the number counts up and gets longer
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
            var mark = bar.AddIcon(icon, 22).Object.PinAt(Anchor.Bottom, size: new(22), offset: new(142, 10));
            mark.IsActiveSelf = false;
            return mark;
        }
    }

    /// <summary>Builds the button that shows and hides the net worth labels over the items.</summary>
    public static void AddNetworthToggleButton(SceneObject parent, GalleryView view)
    {
        ItemNetworthToggleButton toggle = null!;
        var button = parent.AddIconButton(ButtonStyle.Navigation, "net_worth", () => toggle.ToggleNetworthTooltips(), 60, "net worth");
        var ring = button.Object.AddChild("on").FillParent(-3);
        ring.AddBackground(Theme.SelectionFrame);
        toggle = button.Object.Add<ItemNetworthToggleButton>(one =>
        {
            one.galleryView = view;
            one.buttonUI = button;
            one.networthTooltipsEnabledImage = ring;
            one.networthTooltipsDisabledImage = button.Object.AddChild("off");
        });
    }

    /// <summary>Builds the button with a heart, which is grey until the player likes the gallery.</summary>
    public static ToggleButtonUIBase AddLikeButton(SceneObject parent, UIGallery galleryInfoBar)
    {
        const float width = 150, height = 64;
        var button = parent.AddChild("like").PinAt(Anchor.BottomRight, size: new(width, height), offset: new(-Theme.SpacingL, Theme.SpacingL));
        button.Add<CachedUiLayer>();
        button.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { CornerRadius = 22 });
        var empty = button.AddIcon("heart", 40);
        empty.Style = PictureStyle.Fit with { Greyness = 1 };
        empty.PinAt(Anchor.Left, size: new(40), offset: new(Theme.SpacingM, 0));
        var full = button.AddIcon("heart", 44);
        full.PinAt(Anchor.Left, size: new(44), offset: new(Theme.SpacingM - 2, 0));
        galleryInfoBar.likeAmountText = button.AddEmptyText(Theme.TextOnGlass with { FontSize = 22 });
        galleryInfoBar.likeAmountText.FillParent();
        galleryInfoBar.likeAmountText.Rect.OffsetMin = new(60, 0);
        galleryInfoBar.likeAmountText.Rect.OffsetMax = new(-Theme.SpacingS, 0);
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

    /// <summary>Adds a row for each rarity: its colour, its name, and an empty text that the caller fills with a number.</summary>
    public static DictionaryRarityText AddRarityRows(SceneObject column)
    {
        var rows = new DictionaryRarityText();
        foreach (var rarity in (ReadOnlySpan<Rarity>)[Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY])
            column.AddRow(row =>
            {
                row.AddChild("colour").SetSize(18, 18)
                    .Add<BoxGraphic>(shape => shape.Style = Theme.Dot with { FillColour = HelperConvertAndFormat.GetRarityColor(rarity) });
                var name = row.AddEmptyText(Theme.Body with { FontSize = 17, Wraps = false });
                name.Object.SetSize(grow: 1);
                rows[rarity] = new(name, row.AddEmptyText(Theme.Number with { FontSize = 18, Align = TextAlign.Right }));
            }, Theme.SpacingXS, name: $"{rarity}").CentreChildrenVertically().SetSize(height: 24);
        return rows;
    }

    /// <summary>Builds a popup with a message and an OK button.</summary>
    public static UIPage AddMessagePopup(SceneObject canvas, string pageName, string textKey, string icon) =>
        canvas.AddChild(textKey).FillParent().AddDialog(new(TextTables.Gallery, $"{textKey}_title"), panel =>
        {
            panel.AddEmblem(Icons.Get(icon));
            panel.AddPopupMessage(new LocalizedText(TextTables.Gallery, $"{textKey}_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), ClosePopup).PressOnEnterKey();
        }, width: 480, ClosePopup).ConvertToPage(pageName);

    public static void ClosePopup() => Send(new TriggerClosePopup());
}
