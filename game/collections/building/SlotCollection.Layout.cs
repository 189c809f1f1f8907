namespace Vantor.UI;

partial class SlotCollection
{
    const float Below = 40, Button = 48;

    public static SlotCollection Build(SceneObject parent)
    {
        var size = ItemCardFactory.CellSize;
        var root = parent.Child("slot").SetSize(size.X, size.Y + Below);
        root.Add<TextureLayer>();
        return root.Add<SlotCollection>(slot =>
        {
            var cellArea = root.Child("place").PinAt(new(0.5f, 1), size);
            slot.itemCellAdded = Cell(cellArea, isGrey: false);
            slot.itemCellEmpty = Cell(cellArea, isGrey: true);
            slot.itemNetworth = root.Text("", Theme.CardName with { Size = 16, Wraps = false });
            slot.itemNetworth.Object.PinAt(new(0.5f, 0), new(size.X, 28));
            slot.floatingPosition = root.Child("words").PinAt(new(0.5f, 1), default);
            var balloon = root.Child("missing").PinAt(new(0.5f, 1), new(54), new(0, 40));
            balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Disc);
            slot.itemIcon = balloon.Picture(Icons.Get("question"), 36);
            slot.itemIcon.Object.PinAt(new(0.5f), new(36));
            slot.balloonGroup = balloon.AddScaleTransition();
            slot.addItemObj = root.IconButton(ButtonStyle.Buy, "plus", slot.OnClickToAdd, Button, "add").Object.PinAt(new(1, 1), new(Button), new(10, 10));
        });
    }

    static ItemCell Cell(SceneObject parent, bool isGrey)
    {
        var cell = ItemCell.Create(ItemListFactory.Cell, parent);
        cell.Object.FillParent();
        cell.SetContentVisible(true);
        cell.ToggleMaterialState(!isGrey);
        return cell;
    }
}
