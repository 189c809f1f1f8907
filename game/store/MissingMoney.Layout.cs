namespace Vantor.UI;

partial class MissingMoney
{
    void Build()
    {
        var pill = Canvas.Create("missing money", ScreenOrder.Missing, Object).Object.Child("line").Pinned(new(0.5f, 1), new(420, 52), new(0, -RoomHead.Top - RoomHead.Height - Theme.Space));
        pill.Painted(Theme.Pill);
        text = pill.Text("", Theme.OnGlass with { Size = 20, Align = TextAlign.Centre });
        text.Object.Filling(Theme.Gap);
        line = pill.Appearing();
    }
}
