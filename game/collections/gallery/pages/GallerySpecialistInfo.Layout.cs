namespace Vantor;

partial class GallerySpecialistInfo
{
    const float Width = 330, Button = 76, Cross = 36;

    /// <summary>Adds the specialist's button and panel to a page.</summary>
    /// <param name="top">The button's distance from the upper edge of the screen, in layout units.</param>
    public static GallerySpecialistInfo Build(SceneObject parent, float top)
    {
        var root = parent.Child("specialist").FillParent();
        return root.Add<GallerySpecialistInfo>(info =>
        {
            var button = root.PressableBox(Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { Radius = Button / 2 }, info.TogglePage, "specialist",
                face => info.uiCharacter = face.Person(CharacterType.DOZAVEVI, size: Button - 8)).AddClickSound();
            button.Object.PinAt(new(1, 1), new(Button), new(-Theme.SpacingL + 8, -top));
            info.uiCharacter.Object.PinAt(new(0.5f), new(Button - 8), new(0, 2));
            info.infoButton = button.Object;
            // the panel grows upwards, because its lower edge stays above the button in the corner
            var panel = root.Child("panel").PinAt(new(1, 0), new(Width, 100),
                new(-Theme.SpacingL - Button - Theme.SpacingS, Theme.SpacingL + 64 + Theme.SpacingS));
            panel.Add<TextureLayer>();
            panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { Radius = 22 });
            panel.Add<ColumnLayout>(static group =>
            {
                group.Padding = new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL);
                group.Spacing = Theme.SpacingS;
            });
            panel.Add<AutoSize>(static fit => fit.Height = true);
            info.contentVerticalGroup = panel;
            info.infoHolder = panel.Column(info.BuildBonuses, Theme.SpacingXS, name: "bonuses");
            var betterItemPanel = panel.Column(column =>
            {
                column.Text(new LocalizedText(Texts.Gallery, "better_find"), Theme.Body with { Size = 17 });
                column.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Gallery, "not_now"), info.DismissAndClose, height: 46, name: "dismiss");
            }, Theme.SpacingS, name: "news");
            var badge = button.Object.Badge("!").Object.Parent!;
            info.notificationGroups = [betterItemPanel, badge];
            var transition = panel.AddPopTransition();
            info.thisPage = panel.Add<UIPage>(page => page.transitions = [transition]);
            panel.Add<BackButtonUI>(back => back.button = button);
        });
    }

    void BuildBonuses(SceneObject column)
    {
        column.Row(row =>
        {
            row.Text(new LocalizedText(Texts.Gallery, "bonus_title"), Theme.Heading with { Size = 20, MinSize = 15 }).Object.SetSize(height: Cross, grow: 1);
            row.CloseButton(TogglePage).Object.SetSize(Cross, Cross);
        }, Theme.SpacingXS, name: "head").CentreChildren();
        foreach (var (rarity, row) in GalleryPageParts.RarityRows(column))
        {
            row.textName.Content = HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true);
            rarityMultiplierTexts[rarity] = row.textValue;
        }
        collectionMultiplierText = column.Text("", Theme.Label);
        big5MultiplierText = column.Text("", Theme.Label);
    }
}
