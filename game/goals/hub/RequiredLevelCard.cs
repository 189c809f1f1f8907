namespace Vantor.UI;

/// <summary>Card that shows the level at which the next goal unlocks and the player's progress towards it. Its button leads to the auctions.</summary>
public sealed class RequiredLevelCard : Component
{
    readonly Listeners listeners = new();
    Text title = null!;
    ValueBar bar = null!;
    int level;

    /// <summary>Updates the progress when the player's data changes, because a reward that is collected on the same page may contain experience.</summary>
    protected override void OnEnabled() => listeners.Add<OnPlayerDataChanged>(_ => Fill(level));

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <param name="level">The required level. The card is hidden if the player has already reached it.</param>
    public void Fill(int level)
    {
        this.level = level;
        var status = DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerStatus;
        Object.SetActive(level > status.level);
        title.Localized(new(Texts.Base, "pin_requirement_level"), level);
        if (level == status.level + 1)
            bar.SetValues((int)status.experience, DataContainers.Get<SettingsPlayerLevelScriptable>().Data.GetCurrentLevelXPMinMax(status.level).Max);
        else
            bar.SetValues(status.level, level);
    }

    public static RequiredLevelCard Build(SceneObject parent, Vector2 size)
    {
        var paper = parent.PaperSheet(size, 0, "level");
        return paper.Add<RequiredLevelCard>(sheet =>
        {
            var row = paper.Row(null, Theme.SpacingM, new Insets(18, 8), "content").FillParent().CentreChildren();
            row.Column(column =>
            {
                sheet.title = column.Text("", Theme.Heading with { Size = 21, MinSize = 13, Wraps = false });
                sheet.title.Object.SetSize(height: 28);
                sheet.bar = column.ValueBar(Theme.Experience, Theme.ExperienceBelow, 24);
            }, Theme.SpacingXS, name: "about").SetSize(height: 60, grow: 1);
            row.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HubTasks, "go"),
                static () => HubTasksController.CloseAndGo(static () => HelperCore.GoToGameplayPin(null, null)), 150, 54).PressOnEnter();
        });
    }
}
