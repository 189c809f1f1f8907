namespace Vantor.UI;

/// <summary>Shows the player's level, and the experience towards the next one.</summary>
public class UIXPTopHudEntry : UIBaseTopHudEntry
{
    public UpdatableValue updatableLevel = null!;
    public LevelBar barLevel = null!;
    public AddressableScriptableReference<SettingsPlayerLevelScriptable> levelScriptable = new();

    int shownLevel;

    public override void CheckUpdateUpdatable(bool doFeedback)
    {
        var levels = levelScriptable.Value.Data;
        var bounds = levels.GetCurrentLevelXPMinMax(Status.level);
        if (bounds.Max == PlayerLevelData.MAX_LEVEL_XP_PLACEHOLDER)
            updatableLevel.SetValue(levels.GetMaxLevel(), levels.GetMaxLevel(), doFeedback);
        else
            updatableLevel.SetValue(Status.level, 0, doFeedback);
        updatableLevel.Object.SetActive(true);

        // in a new level, the number counts up from 0, instead of down from the experience of the previous level
        if (shownLevel != Status.level)
            UpdateUpdatable(0, bounds.Max, false);
        shownLevel = Status.level;
        UpdateUpdatable(Status.experience, bounds.Max, doFeedback);
        var progress = LevelBar.GetLevelProgress(Status.experience, bounds);
        if (doFeedback)
            barLevel.AnimateThroughLevelUp(progress);
        else
            barLevel.Progress = progress;
    }
}
