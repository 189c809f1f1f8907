namespace Vantor.UI;

/// <summary>Card that shows the level at which the next goal unlocks and the player's progress towards it. Its button leads to the auctions.</summary>
public sealed class RequiredLevelCard : Component
{
    readonly Listeners listeners = new();
    Text titleText = null!;
    ValueBar progressBar = null!;
    int requiredLevel;

    /// <summary>Updates the progress when the player's data changes, because a reward that is collected on the same page may contain experience.</summary>
    protected override void OnEnabled() => listeners.Add<OnPlayerDataChanged>(_ => ShowRequiredLevel(requiredLevel));

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Shows a required level and the player's progress towards it. Hides the card if the player has already reached this level.</summary>
    public void ShowRequiredLevel(int level)
    {
        requiredLevel = level;
        var status = GameData.PlayerStatus;
        Object.SetActive(level > status.level);
        titleText.Localize(new(TextTables.Common, "pin_requirement_level"), level);

        // the progress bar counts levels. If only one level is missing, it counts the experience for this level instead
        var isNextLevel = level == status.level + 1;
        if (isNextLevel)
        {
            var levelSettings = GameData.Get<SettingsPlayerLevelScriptable>().Data;
            var neededExperience = levelSettings.GetCurrentLevelXPMinMax(status.level).Max;
            progressBar.SetValues((int)status.experience, neededExperience);
        }
        else
            progressBar.SetValues(status.level, level);
    }

    public static RequiredLevelCard Build(SceneObject parent, Vector2 size)
    {
        var paper = parent.AddPaperSheet(size, tiltDegrees: 0, name: "level");
        return paper.Add<RequiredLevelCard>(card =>
        {
            var row = paper.AddRow(spacing: Theme.SpacingM, padding: new Insets(18, 8), name: "content").FillParent().CentreChildrenVertically();
            row.AddColumn(column =>
            {
                card.titleText = column.AddEmptyText(Theme.Heading with { FontSize = 21, MinFontSize = 13, Wraps = false });
                card.titleText.Object.SetSize(height: 28);
                card.progressBar = column.AddProgressBarWithText(Theme.ExperienceColour, Theme.ExperienceBottom, height: 24);
            }, Theme.SpacingXS, name: "about").SetSize(height: 60, grow: 1);

            // leads to the auctions on the map, in which the player gets experience
            row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "go"),
                static () => HubTasksController.CloseAndGo(static () => HelperCore.GoToMap()), 150, 54).PressOnEnterKey();
        });
    }
}
