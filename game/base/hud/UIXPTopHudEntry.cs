namespace Vantor.UI;

/// <summary>Shows the player's level, and the experience towards the next one.</summary>
public class UIXPTopHudEntry : UIBaseTopHudEntry
{
    public UpdatableValue updatableLevel = null!;
    public LevelBar barLevel = null!;
    public AddressableScriptableReference<SettingsPlayerLevelScriptable> levelScriptable = new();

    int shownLevel;

    /// <summary>Shows the player's level, and the experience as a number and as a bar.</summary>
    /// <param name="doFeedback">True to animate the changes.</param>
    public override void CheckUpdateUpdatable(bool doFeedback)
    {
        var experienceBounds = levelScriptable.Value.Data.GetCurrentLevelXPMinMax(Status.level);

        // the highest level has a placeholder instead of an upper bound
        var hasNextLevel = experienceBounds.Max != PlayerLevelData.MAX_LEVEL_XP_PLACEHOLDER;
        ShowLevel(hasNextLevel, doFeedback);
        ShowExperience(experienceBounds.Max, doFeedback);

        var progress = LevelBar.GetLevelProgress(Status.experience, experienceBounds);
        if (doFeedback)
            barLevel.AnimateThroughLevelUp(progress);
        else
            barLevel.Progress = progress;
    }

    void ShowLevel(bool hasNextLevel, bool doFeedback)
    {
        if (hasNextLevel)
            updatableLevel.SetValue(Status.level, doFeedback: doFeedback);
        else
        {
            // a text such as "50/50" says that there is no higher level
            var maxLevel = levelScriptable.Value.Data.GetMaxLevel();
            updatableLevel.SetValue(maxLevel, maxValue: maxLevel, doFeedback);
        }

        updatableLevel.Object.SetActive(true);
    }

    void ShowExperience(int experienceForNextLevel, bool doFeedback)
    {
        // the number counts from the shown value to the new one. In a new level, it begins at 0
        var isNewLevel = shownLevel != Status.level;
        if (isNewLevel)
            ShowAmount(0, maxAmount: experienceForNextLevel, doFeedback: false);

        shownLevel = Status.level;
        ShowAmount(Status.experience, maxAmount: experienceForNextLevel, doFeedback);
    }
}
