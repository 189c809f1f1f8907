using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with a list on the sample page of the interface kit. A button adds rows to the list, and another one removes them.</summary>
static class UiKitRowListSamples
{
    const float RowHeight = 34;

    static readonly (string Model, string Name, int Price)[] sampleItems =
        [("reading_lamp", "lamp", 40), ("jade_frog", "frog", 320), ("snow_globe", "globe", 15), ("royal_crown", "crown", 90_000)];

    static readonly PooledTemplate<UITextImagePairComponent> rowTemplate = new("row", static parent =>
    {
        var body = parent.AddChild("row").SetSize(height: RowHeight);
        body.Add<BoxGraphic>(static shape => shape.Style = Theme.DropdownOption);
        var trend = body.AddEmptyPicture(22);
        trend.PinAt(Anchor.Left, size: new(22), offset: new(Theme.SpacingXS, 0));
        var name = body.AddEmptyText(Theme.CardName with { Align = TextAlign.Left });
        name.FillParent();
        name.Rect.OffsetMin = new(44, 0);
        var price = body.AddEmptyText(Theme.Number with { FontSize = 17, Align = TextAlign.Right });
        price.PinAt(Anchor.Right, size: new(130, 30), offset: new(-Theme.SpacingXS, 0));
        return body.Add<UITextImagePairComponent>(pair =>
        {
            pair.text = name;
            pair.subText = price;
            pair.image = trend;
            pair.imageStates = [Icons.Get("up"), Icons.Get("down")];
        });
    });

    /// <summary>Adds a list with two rows, a picture beside it, and below them the buttons that add and remove rows.</summary>
    public static void Build(SceneObject panel)
    {
        var pictureAndList = panel.AddRow();
        var picture = AddPictureCard(pictureAndList);
        var list = pictureAndList.AddColumn(spacing: Theme.SpacingXS).SetSize(height: 160, grow: 1).Add<UIListHolderComponent>();

        var buttonRow = panel.AddRow();
        buttonRow.AddButton(ButtonStyle.Navigation, GetUiKitText("one_more"), AddNextItem, width: 170, height: 48);
        buttonRow.AddButton(ButtonStyle.Secondary, GetUiKitText("throw_away"), () => list.Clear(), width: 170, height: 48);
        AddNextItem();
        AddNextItem();

        void AddNextItem()
        {
            var rowCount = list.GetList().Count;
            var areAllItemsShown = rowCount == sampleItems.Length;
            if (areAllItemsShown)
                return;

            var item = sampleItems[rowCount];
            var priceText = HelperConvertAndFormat.FormatNumberWithIcon(item.Price, EnumIcons.SC);

            // the arrow in front of the name points up (0) in one row, and down (1) in the next one
            var arrowDirection = rowCount % 2;
            list.Spawn(rowTemplate).Set(GetUiKitText(item.Name), priceText, arrowDirection);
            picture.LoadImage($"{item.Model}_icon");
        }
    }

    /// <summary>Adds a card that shows the picture of the item that was added last.</summary>
    static UIRawImageHolderComponent AddPictureCard(SceneObject row)
    {
        var card = row.AddCard(Theme.NeutralEdge, new(150, 160));
        var picture = card.AddChild("picture").PinAt(Anchor.Centre, size: new(130), offset: new(0, 2));
        return picture.Add<UIRawImageHolderComponent>(created => created.image = picture.Add<Image>());
    }
}
