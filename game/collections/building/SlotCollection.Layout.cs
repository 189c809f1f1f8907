namespace Vantor.UI;

partial class SlotCollection
{
    const float NetworthHeight = 40, ButtonSize = 48;

    public static SlotCollection Build(SceneObject parent)
    {
        var size = ItemCardFactory.SmallCardSize;
        var root = parent.AddChild("slot").SetSize(size.X, size.Y + NetworthHeight);
        root.Add<CachedUiLayer>();
        return root.Add<SlotCollection>(slot =>
        {
            // both cells are in the same place, and only one of them is shown
            var cellArea = root.AddChild("place").PinAt(Anchor.Top, size: size);
            slot.itemCellAdded = CreateCell(cellArea, isGrey: false);
            slot.itemCellEmpty = CreateCell(cellArea, isGrey: true);

            slot.itemNetworth = root.AddEmptyText(Theme.CardName with { FontSize = 16, Wraps = false });
            slot.itemNetworth.PinAt(Anchor.Bottom, size: new(size.X, 28));

            // texts about the slot appear above this point
            slot.floatingPosition = root.AddChild("words").PinAt(Anchor.Top, size: default);
            slot.BuildQuestionMark(root);

            // the button that places the item
            slot.addItemObj = root.AddIconButton(ButtonStyle.Primary, "plus", slot.OnClickToAdd, size: ButtonSize, name: "add").Object
                .PinAt(Anchor.TopRight, size: new(ButtonSize), offset: new(10, 10));
        });
    }

    void BuildQuestionMark(SceneObject root)
    {
        var balloon = root.AddChild("missing").PinAt(Anchor.Top, size: new(54), offset: new(0, 40));
        balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Disc);
        itemIcon = balloon.AddPicture(Icons.Get("question"), 36);
        itemIcon.PinAt(Anchor.Centre, size: new(36));
        balloonGroup = balloon.AddScaleTransition();
    }

    static ItemCell CreateCell(SceneObject parent, bool isGrey)
    {
        var cell = ItemCell.Create(ItemListFactory.CellTemplate, parent);
        cell.FillParent();
        cell.SetContentVisible(true);
        cell.ToggleMaterialState(!isGrey);
        return cell;
    }
}
