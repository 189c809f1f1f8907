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

    /// <summary>Hides the card, because no level is required.</summary>
    public void Hide() => ShowRequiredLevel(0);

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
            card.AddTextAndProgress(row);
            row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "go"), GoToAuctions, width: 150, height: 54).PressOnEnterKey();
        });
    }

    void AddTextAndProgress(SceneObject row)
    {
        var column = row.AddColumn(spacing: Theme.SpacingXS, name: "about").SetSize(height: 60, grow: 1);
        titleText = column.AddEmptyText(Theme.Heading with { FontSize = 21, MinFontSize = 13, Wraps = false });
        titleText.Object.SetSize(height: 28);
        progressBar = column.AddProgressBarWithText(Theme.ExperienceColour, Theme.ExperienceBottom, height: 24);
    }

    /// <summary>Opens the map, because the player gets experience in auctions.</summary>
    static void GoToAuctions() => HubTasksController.CloseAndGo(static () => HelperCore.GoToMap());
}
