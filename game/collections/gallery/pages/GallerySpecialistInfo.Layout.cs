namespace Vantor;

partial class GallerySpecialistInfo
{
    const float PanelWidth = 330, ButtonSize = 76, CloseButtonSize = 36;

    /// <summary>Adds the specialist's button and panel to a page.</summary>
    /// <param name="top">The button's distance from the upper edge of the screen, in layout units.</param>
    public static GallerySpecialistInfo Build(SceneObject parent, float top)
    {
        var root = parent.AddChild("specialist").FillParent();
        return root.Add<GallerySpecialistInfo>(info =>
        {
            var button = root.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { CornerRadius = ButtonSize / 2 },
                info.TogglePage, "specialist",
                face => info.uiCharacter = face.AddCharacter(CharacterType.DOZAVEVI, size: ButtonSize - 8)).AddClickSound();
            button.PinAt(Anchor.TopRight, size: new(ButtonSize), offset: new(-Theme.SpacingL + 8, -top));
            info.uiCharacter.PinAt(Anchor.Centre, size: new(ButtonSize - 8), offset: new(0, 2));
            info.infoButton = button.Object;

            // the panel grows upwards, because its lower edge stays above the button in the corner
            var panel = root.AddChild("panel").PinAt(Anchor.BottomRight, size: new(PanelWidth, 100),
                offset: new(-Theme.SpacingL - ButtonSize - Theme.SpacingS, Theme.SpacingL + 64 + Theme.SpacingS));
            panel.Add<CachedUiLayer>();
            panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 22 });
            panel.Add<ColumnLayout>(static group =>
            {
                group.Padding = new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL);
                group.Spacing = Theme.SpacingS;
            });
            panel.Add<AutoSize>(static fit => fit.FitsHeightToContent = true);
            info.contentVerticalGroup = panel;
            info.infoHolder = panel.AddColumn(info.BuildBonuses, Theme.SpacingXS, name: "bonuses");
            var betterItemPanel = panel.AddColumn(column =>
            {
                column.AddText(new LocalizedText(TextTables.Gallery, "better_find"), Theme.Body with { FontSize = 17 });
                column.AddActionButton(ButtonStyle.Secondary,
                    new LocalizedText(TextTables.Gallery, "not_now"), info.DismissItemsAndClose, height: 46, name: "dismiss");
            }, Theme.SpacingS, name: "news");
            var badge = button.Object.AddExclamationBadge();
            info.notificationGroups = [betterItemPanel, badge];
            var transition = panel.AddScaleAndFadeTransition();
            info.thisPage = panel.Add<UIPage>(page => page.transitions = [transition]);
            panel.Add<BackButtonUI>(back => back.button = button);
        });
    }

    void BuildBonuses(SceneObject column)
    {
        column.AddRow(row =>
        {
            row.AddText(new LocalizedText(TextTables.Gallery, "bonus_title"), Theme.Heading with { FontSize = 20, MinFontSize = 15 }).Object
                .SetSize(height: CloseButtonSize, grow: 1);
            row.AddCloseButton(TogglePage).Object.SetSize(CloseButtonSize, CloseButtonSize);
        }, Theme.SpacingXS, name: "head").CentreChildrenVertically();
        foreach (var (rarity, row) in GalleryPageFactory.AddRarityRows(column))
        {
            row.textName.Content = HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true);
            rarityMultiplierTexts[rarity] = row.textValue;
        }
        collectionMultiplierText = column.AddEmptyText(Theme.Label);
        big5MultiplierText = column.AddEmptyText(Theme.Label);
    }
}
