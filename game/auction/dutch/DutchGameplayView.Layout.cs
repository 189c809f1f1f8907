namespace Vantor.UI;

partial class DutchGameplayView
{
    const float ColumnHeight = 372, ColumnWidth = 34, SignWidth = 168, SignHeight = 58;

    protected override void BuildMode(SceneObject home)
    {
        base.BuildMode(home);
        var column = playingUIPage.Object.Child("price column").Pinned(new(1, 0.5f), new(ColumnWidth, ColumnHeight), new(-214, 34));
        column.Add<Shape>(static shape =>
        {
            shape.Style = Theme.Pill with { Radius = ColumnWidth / 2, Fill = Theme.Red, FillBelow = Theme.Blue, Border = 4, BorderColour = Colour.White };
            shape.RaycastTarget = false;
        });
        for (var mark = 1; mark < 10; mark++)
            column.Child("mark").Pinned(new(0.5f, mark / 10f), new(ColumnWidth * (mark == 5 ? 0.7f : 0.4f), 3)).Add<Shape>(static shape =>
            {
                shape.Style = BoxStyle.Plain with { Fill = Colour.White.WithAlpha(0.6f) };
                shape.RaycastTarget = false;
            });
        topTransform = column.Child("top").Pinned(new(0.5f, 1), new(2), new(0, -8));
        bottomTransform = column.Child("bottom").Pinned(new(0.5f, 0), new(2), new(0, 8));
        markerTransform = column.Child("marker").Pinned(new(0.5f, 1), new(2), new(0, -8));
        var sign = markerTransform.Child("price").Pinned(new(0.5f), new(SignWidth, SignHeight), new(-SignWidth / 2 - ColumnWidth / 2 - 6, 0));
        valueImage = sign.Add<Shape>(static shape =>
        {
            shape.Style = Theme.Pill with { Fill = Colour.White, FillBelow = Colour.White, Radius = 20, Border = 4, BorderColour = Colour.White };
            shape.RaycastTarget = false;
        });
        valueText = sign.Text("", Theme.OnPicture with { Size = 26 });
        valueText.Object.Filling(6);
        colorByValue = column.ColoursByValue();
    }
}
