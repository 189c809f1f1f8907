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
        var experienceBounds = levelScriptable.Value.Data.GetCurrentLevelXPMinMax(Status.level);
        var isMaxLevel = experienceBounds.Max == PlayerLevelData.MAX_LEVEL_XP_PLACEHOLDER;
        ShowLevel(isMaxLevel, doFeedback);

        // in a new level, the number counts up from 0, instead of down from the experience of the previous level
        if (shownLevel != Status.level)
            UpdateUpdatable(0, experienceBounds.Max, doFeedback: false);
        shownLevel = Status.level;
        UpdateUpdatable(Status.experience, experienceBounds.Max, doFeedback);

        var progress = LevelBar.GetLevelProgress(Status.experience, experienceBounds);
        if (doFeedback)
            barLevel.AnimateThroughLevelUp(progress);
        else
            barLevel.Progress = progress;
    }

    void ShowLevel(bool isMaxLevel, bool doFeedback)
    {
        if (isMaxLevel)
        {
            // shown as "50/50", for example, so that the player sees that there is no higher level
            var maxLevel = levelScriptable.Value.Data.GetMaxLevel();
            updatableLevel.SetValue(maxLevel, maxLevel, doFeedback);
        }
        else
            updatableLevel.SetValue(Status.level, 0, doFeedback);

        updatableLevel.Object.SetActive(true);
    }
}
