namespace Vantor.UI;

partial class NewItemBigFiveCollected
{
    const float ModelSize = 500, StoryWidth = 470, StoryHeight = 400;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("great find").Filling();
        return home.Add<NewItemBigFiveCollected>(view =>
        {
            // the view itself is awake from the beginning, to hear of a find
            var window = home.Child("window").Filling();
            window.Child("dark").Filling().Add<Shape>(static shape => shape.Style = Theme.CurtainNight with { Fill = Colour.FromHex("1A1024"), FillBelow = Colour.FromHex("050308") });
            view.glow = window.Icon("glow", ModelSize * 1.9f);
            view.glow.Object.Pinned(new(0.33f, 0.5f), new(ModelSize * 1.9f));
            view.itemPivot = window.LiveModel("", ModelSize, spin: 16);
            view.itemPivot.Size = (int)ModelSize * 2;
            view.itemPivot.Object.Pinned(new(0.33f, 0.5f), new(ModelSize));
            var story = window.Card(Theme.Orange, new(StoryWidth, StoryHeight), name: "story").Pinned(new(1, 0.5f), new(StoryWidth, StoryHeight), new(-Theme.Far * 2, 0));
            view.storyGroup = story.Add<CanvasGroup>();
            story.Column(column =>
            {
                view.nameText = column.Text("", Theme.Heading with { Size = 30, Align = TextAlign.Centre });
                view.longLoreText = column.Text("", Theme.Message with { Size = 17 });
                view.longLoreText.Object.Sized(height: 160);
                column.Row(row =>
                {
                    row.Icon("sc", 34);
                    view.priceText = row.Text("", Theme.Number);
                    row.Icon("experience", 34);
                    view.experienceText = row.Text("", Theme.Number);
                }, Theme.Gap).Centred().Get<RowGroup>()!.Alignment = new(0.5f);
                column.ActionButton(Style.Buy, new LocalizedText(Texts.Base, "collect"), view.Close, name: "collect").OnEnter();
            }, Theme.Room, new Edges(Theme.Wide)).Filling();
            var shown = window.Fading();
            home.Add<UIPage>(page => page.transitions = [shown]);
        }).Object.Get<UIPage>()!;
    }
}
