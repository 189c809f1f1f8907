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
            var button = info.BuildButton(root, top);
            var panel = info.BuildPanel(root);

            // the badge on the button is shown together with the panel's proposal of a better item
            var badge = button.Object.AddExclamationBadge();
            info.notificationGroups.Add(badge);

            var transition = panel.AddScaleAndFadeTransition();
            info.thisPage = panel.Add<UIPage>(page => page.transitions = [transition]);

            // the back key presses the button while the panel is open. This closes the panel
            panel.Add<BackButtonUI>(backKey => backKey.button = button);
        });
    }

    /// <summary>Builds the round button with the specialist's face.</summary>
    Button BuildButton(SceneObject root, float top)
    {
        // this button is larger than the tool buttons above it, but has its middle at the same distance from the right edge of the screen
        const float toolButtonSize = 60, middleOfToolButtons = Theme.SpacingL + toolButtonSize / 2;
        const float distanceFromRight = middleOfToolButtons - ButtonSize / 2;
        var disc = Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { CornerRadius = ButtonSize / 2 };
        var button = root.AddBoxButton(disc, onClick: TogglePage, name: "specialist", buildContent: AddPortrait).AddClickSound();
        button.PinAt(Anchor.TopRight, size: new(ButtonSize), offset: new(-distanceFromRight, -top));
        infoButton = button.Object;
        return button;
    }

    void AddPortrait(SceneObject button)
    {
        const float portraitSize = ButtonSize - 8;
        uiCharacter = button.AddCharacter(CharacterType.DOZAVEVI, size: portraitSize);
        uiCharacter.PinAt(Anchor.Centre, size: new(portraitSize), offset: new(0, 2));
    }

    /// <summary>Builds the panel with the gallery's bonuses, and below them the proposal of a better item.</summary>
    SceneObject BuildPanel(SceneObject root)
    {
        var panel = AddEmptyPanel(root);
        contentVerticalGroup = panel;
        infoHolder = panel.AddColumn(BuildBonuses, Theme.SpacingXS, name: "bonuses");
        var proposal = panel.AddColumn(BuildProposal, Theme.SpacingS, name: "news");
        notificationGroups = [proposal];
        return panel;
    }

    /// <summary>Adds a panel to the left of the specialist's button, and above the button in the lower right corner of the page.</summary>
    static SceneObject AddEmptyPanel(SceneObject root)
    {
        const float cornerButtonHeight = 64;
        const float distanceFromRight = Theme.SpacingL + ButtonSize + Theme.SpacingS;
        const float distanceFromBottom = Theme.SpacingL + cornerButtonHeight + Theme.SpacingS;

        // the panel gets its height from its content, and grows upwards
        var panel = root.AddChild("panel").PinAt(Anchor.BottomRight, size: new(PanelWidth, 100), offset: new(-distanceFromRight, distanceFromBottom));
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 22 });
        panel.Add<ColumnLayout>(static layout =>
        {
            layout.Padding = new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL);
            layout.Spacing = Theme.SpacingS;
        });
        panel.Add<AutoSize>(static fit => fit.FitsHeightToContent = true);
        return panel;
    }

    void BuildProposal(SceneObject column)
    {
        column.AddText(new LocalizedText(TextTables.Gallery, "better_find"), Theme.Body with { FontSize = 17 });
        column.AddActionButton(ButtonStyle.Secondary,
            new LocalizedText(TextTables.Gallery, "not_now"), DismissItemsAndClose, height: 46, name: "dismiss");
    }

    /// <summary>Builds the list of the bonuses: one row for each rarity, and a line each for items of collections and of Big Five collections.</summary>
    void BuildBonuses(SceneObject column)
    {
        BuildTitleRow(column);
        foreach (var (rarity, row) in GalleryPageFactory.AddRarityRows(column))
        {
            row.textName.Content = HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true);
            rarityMultiplierTexts[rarity] = row.textValue;
        }

        collectionMultiplierText = column.AddEmptyText(Theme.Label);
        big5MultiplierText = column.AddEmptyText(Theme.Label);
    }

    void BuildTitleRow(SceneObject column)
    {
        var row = column.AddRow(spacing: Theme.SpacingXS, name: "head").CentreChildrenVertically();
        var title = row.AddText(new LocalizedText(TextTables.Gallery, "bonus_title"), Theme.Heading with { FontSize = 20, MinFontSize = 15 });
        title.Object.SetSize(height: CloseButtonSize, grow: 1);
        row.AddCloseButton(TogglePage).Object.SetSize(CloseButtonSize, CloseButtonSize);
    }
}
