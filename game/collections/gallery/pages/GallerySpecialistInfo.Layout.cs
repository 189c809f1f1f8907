namespace Vantor;

partial class GallerySpecialistInfo
{
    const float Width = 330, Button = 76, Cross = 36;

    /// <param name="top">The button's distance from the upper edge of the screen, in layout units.</param>
    public static GallerySpecialistInfo Build(SceneObject parent, float top)
    {
        var home = parent.Child("specialist").Filling();
        return home.Add<GallerySpecialistInfo>(info =>
        {
            var button = home.Pressable(Theme.ButtonOf(Style.Quiet).Box with { Radius = Button / 2 }, info.TogglePage, "specialist", face => info.uiCharacter = face.Person(CharacterType.DOZAVEVI, size: Button - 8)).Heard();
            button.Object.Pinned(new(1, 1), new(Button), new(-Theme.Wide + 8, -top));
            info.uiCharacter.Object.Pinned(new(0.5f), new(Button - 8), new(0, 2));
            info.infoButton = button.Object;
            // the panel grows upwards, because its lower edge stays above the button in the corner
            var panel = home.Child("panel").Pinned(new(1, 0), new(Width, 100), new(-Theme.Wide - Button - Theme.Space, Theme.Wide + 64 + Theme.Space));
            panel.Add<Layer>();
            panel.Add<Shape>(static shape => shape.Style = Theme.Panel with { Radius = 22 });
            panel.Add<ColumnGroup>(static group =>
            {
                group.Padding = new Edges(Theme.Room, Theme.Room, Theme.Room, Theme.Wide);
                group.Spacing = Theme.Space;
            });
            panel.Add<FitSize>(static fit => fit.Height = true);
            info.contentVerticalGroup = panel;
            info.infoHolder = panel.Column(info.BuildBonuses, Theme.Gap, name: "bonuses");
            var news = panel.Column(column =>
            {
                column.Text(new LocalizedText(Texts.Gallery, "better_find"), Theme.Body with { Size = 17 });
                column.ActionButton(Style.Quiet, new LocalizedText(Texts.Gallery, "not_now"), info.NotNow, height: 46, name: "dismiss");
            }, Theme.Space, name: "news");
            var badge = button.Object.Badge("!").Object.Parent!;
            info.notificationGroups = [news, badge];
            var shown = panel.Appearing();
            info.thisPage = panel.Add<UIPage>(page => page.transitions = [shown]);
            panel.Add<BackButtonUI>(back => back.button = button);
        });
    }

    void BuildBonuses(SceneObject column)
    {
        column.Row(row =>
        {
            row.Text(new LocalizedText(Texts.Gallery, "bonus_title"), Theme.Heading with { Size = 20, MinSize = 15 }).Object.Sized(height: Cross, grow: 1);
            row.CloseButton(TogglePage).Object.Sized(Cross, Cross);
        }, Theme.Gap, name: "head").Centred();
        foreach (var (rarity, row) in GalleryParts.RarityRows(column))
        {
            row.textName.Content = HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true);
            rarityMultiplierTexts[rarity] = row.textValue;
        }
        collectionMultiplierText = column.Text("", Theme.Label);
        big5MultiplierText = column.Text("", Theme.Label);
    }
}
