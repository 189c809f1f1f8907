namespace Vantor.UI.Kit;

/// <summary>Builds parts that several pages of the gallery share.</summary>
static class GalleryPageFactory
{
    const float BarWidth = 470, BarHeight = 78, ArrowSize = 56, ArrowDistanceFromEdge = 11;

    /// <summary>Builds the bar below the current room: its name, number of items and net worth, and the arrows to the neighbouring rooms.</summary>
    public static UIGallery AddGalleryInfoBar(SceneObject parent, GalleryView view)
    {
        var bar = parent.AddChild("room").PinAt(Anchor.Bottom, size: new(BarWidth, BarHeight), offset: new(0, Theme.SpacingL));
        bar.AddBackground(Theme.Pill with { CornerRadius = 26 });

        var previousRoom = bar.AddIconButton(ButtonStyle.Navigation, "left", view.GoToPreviousRoom, size: ArrowSize, name: "previous room");
        previousRoom.PinAt(Anchor.Left, size: new(ArrowSize), offset: new(ArrowDistanceFromEdge, 0));
        var nextRoom = bar.AddIconButton(ButtonStyle.Navigation, "right", view.GoToNextRoom, size: ArrowSize, name: "next room");
        nextRoom.PinAt(Anchor.Right, size: new(ArrowSize), offset: new(-ArrowDistanceFromEdge, 0));

        // the name is above, the number of items is below it at the left, and the net worth at the right
        var info = new UIGallery { roomControls = [previousRoom.Object, nextRoom.Object] };
        AddRoomName(bar, info);
        AddItemAmount(bar, info);
        AddNetworth(bar, info);
        bar.AddExisting(info);
        return info;
    }

    static void AddRoomName(SceneObject bar, UIGallery info)
    {
        const float widthBetweenArrows = BarWidth - 2 * ArrowSize - 40;
        info.roomNameText = bar.AddEmptyText(Theme.TextOnGlass with { FontSize = 24 });
        info.roomNameText.PinAt(Anchor.Top, size: new(widthBetweenArrows, 34), offset: new(0, -8));
    }

    static void AddItemAmount(SceneObject bar, UIGallery info)
    {
        bar.AddIcon("inventory", 26).PinAt(Anchor.Bottom, size: new(26), offset: new(-112, 8));
        info.itemAmountText = bar.AddEmptyText(Theme.TextOnGlass with { Align = TextAlign.Left });
        info.itemAmountText.PinAt(Anchor.Bottom, size: new(70, 26), offset: new(-60, 8));
    }

    /// <summary>Adds the room's net worth to the bar, and the arrows that appear when it changes.</summary>
    static void AddNetworth(SceneObject bar, UIGallery info)
    {
        bar.AddIcon("net_worth", 28).PinAt(Anchor.Bottom, size: new(28), offset: new(26, 7));
        var text = bar.AddEmptyText(Theme.TextOnGlass with { Align = TextAlign.Left });
        text.PinAt(Anchor.Bottom, size: new(84, 26));

        // while the number counts, it is enlarged to the right, away from the icon
        text.Rect.Pivot = new(0, 0.5f);
        text.Rect.AnchoredPosition = new(46, 21);

        info.networthUpArrow = AddHiddenArrow(bar, "up");
        info.networthDownArrow = AddHiddenArrow(bar, "down");
        info.networthValue = text.Object.Add<UpdatableValue>(value => value.valueText = text);
    }

    static SceneObject AddHiddenArrow(SceneObject bar, string icon)
    {
        var arrow = bar.AddIcon(icon, 22).Object.PinAt(Anchor.Bottom, size: new(22), offset: new(142, 10));
        arrow.IsActiveSelf = false;
        return arrow;
    }

    /// <summary>Builds the button that shows and hides the net worth labels over the items. It has a ring while they are shown.</summary>
    public static void AddNetworthToggleButton(SceneObject parent, GalleryView view)
    {
        var toggle = new ItemNetworthToggleButton { galleryView = view };
        var button = parent.AddIconButton(ButtonStyle.Navigation, "net_worth", toggle.ToggleNetworthTooltips, size: 60, name: "net worth");
        toggle.buttonUI = button;

        var ring = button.Object.AddChild("on").FillParent(margin: -3);
        ring.AddBackground(Theme.SelectionFrame);
        toggle.networthTooltipsEnabledImage = ring;

        // an empty object, because the button has no picture for hidden labels
        toggle.networthTooltipsDisabledImage = button.Object.AddChild("off");
        button.Object.AddExisting(toggle);
    }

    /// <summary>Builds the button with a heart, which is grey until the player likes the gallery.</summary>
    public static ToggleButtonUIBase AddLikeButton(SceneObject parent, UIGallery galleryInfoBar)
    {
        const float width = 150, height = 64;
        var button = parent.AddChild("like").PinAt(Anchor.BottomRight, size: new(width, height), offset: new(-Theme.SpacingL, Theme.SpacingL));
        button.Add<CachedUiLayer>();
        button.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { CornerRadius = 22 });

        var greyHeart = button.AddIcon("heart", 40);
        greyHeart.Style = PictureStyle.Fit with { Greyness = 1 };
        greyHeart.PinAt(Anchor.Left, size: new(40), offset: new(Theme.SpacingM, 0));

        // the red heart is larger, but has the same centre as the grey one
        var redHeart = button.AddIcon("heart", 44);
        redHeart.PinAt(Anchor.Left, size: new(44), offset: new(Theme.SpacingM - 2, 0));

        galleryInfoBar.likeAmountText = AddLikeAmount(button);
        var toggle = button.Add<Toggle>(toggle => toggle.Changed.Add(AnimateHeart));
        var like = button.Add<ToggleButtonUIBase>(like =>
        {
            like.toggle = toggle;
            like.toggleOn = redHeart.Object;
            like.toggleOff = greyHeart.Object;
        });
        like.OnToggleValueChange.Add(UIGallery.OnLike);
        return like;

        void AnimateHeart(bool isOn)
        {
            if (!isOn)
                return;

            redHeart.Object.LocalScale = new(0.4f);
            redHeart.Object.TweenScale(Vector3.One, 0.35f, Ease.BackOut);
        }
    }

    /// <summary>Adds the number of likes to the right of the heart.</summary>
    static Text AddLikeAmount(SceneObject button)
    {
        var amount = button.AddEmptyText(Theme.TextOnGlass with { FontSize = 22 });
        amount.FillParent();
        amount.Rect.OffsetMin = new(60, 0);
        amount.Rect.OffsetMax = new(-Theme.SpacingS, 0);
        return amount;
    }

    /// <summary>Adds a row for each rarity: its colour, its name, and an empty text that the caller fills with a number.</summary>
    public static DictionaryRarityText AddRarityRows(SceneObject column)
    {
        var rows = new DictionaryRarityText();
        for (var rarity = Rarity.COMMON; rarity <= Rarity.LEGENDARY; rarity++)
            rows[rarity] = AddRarityRow(column, rarity);
        return rows;
    }

    static RarityTexts AddRarityRow(SceneObject column, Rarity rarity)
    {
        var row = column.AddRow(spacing: Theme.SpacingXS, name: $"{rarity}").CentreChildrenVertically().SetSize(height: 24);
        var colour = HelperConvertAndFormat.GetRarityColor(rarity);
        row.AddChild("colour").SetSize(18, 18).Add<BoxGraphic>(shape => shape.Style = Theme.Dot with { FillColour = colour });
        var name = row.AddEmptyText(Theme.Body with { FontSize = 17, Wraps = false });
        name.Object.SetSize(grow: 1);
        var value = row.AddEmptyText(Theme.Number with { FontSize = 18, Align = TextAlign.Right });
        return new(name, value);
    }

    /// <summary>Builds a popup with a message and an OK button.</summary>
    /// <param name="textKey">The beginning of the keys of the popup's title and text.</param>
    public static UIPage AddMessagePopup(SceneObject canvas, string pageName, string textKey, string icon)
    {
        var popup = canvas.AddChild(textKey).FillParent();
        return popup.AddDialog(new(TextTables.Gallery, $"{textKey}_title"), BuildMessage, width: 480, ClosePopup).ConvertToPage(pageName);

        void BuildMessage(SceneObject panel)
        {
            panel.AddEmblem(Icons.Get(icon));
            panel.AddPopupMessage(new LocalizedText(TextTables.Gallery, $"{textKey}_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), ClosePopup).PressOnEnterKey();
        }
    }

    public static void ClosePopup() => Send(new TriggerClosePopup());
}
