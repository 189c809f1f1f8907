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
        // a new level appears here only when its own page has presented it. Until then, the old level stays, and its bar is full
        var oldLevel = GameData.Get<RuntimeTopHudScriptable>().Data.levelBeforePresentation;
        var isNewLevelHidden = oldLevel is not null;
        var level = oldLevel ?? Status.level;
        var experienceBounds = levelScriptable.Value.Data.GetCurrentLevelXPMinMax(level);
        var experience = isNewLevelHidden ? experienceBounds.Max : Status.experience;

        // the highest level has a placeholder instead of an upper bound
        var hasNextLevel = experienceBounds.Max != PlayerLevelData.MAX_LEVEL_XP_PLACEHOLDER;
        ShowLevel(level, hasNextLevel, doFeedback);
        ShowExperience(level, experience, experienceBounds.Max, doFeedback);

        var progress = LevelBar.GetLevelProgress(experience, experienceBounds);
        if (doFeedback)
            barLevel.AnimateThroughLevelUp(progress);
        else
            barLevel.Progress = progress;
    }

    void ShowLevel(int level, bool hasNextLevel, bool doFeedback)
    {
        if (hasNextLevel)
            updatableLevel.SetValue(level, doFeedback: doFeedback);
        else
        {
            // a text such as "50/50" says that there is no higher level
            var maxLevel = levelScriptable.Value.Data.GetMaxLevel();
            updatableLevel.SetValue(maxLevel, maxValue: maxLevel, doFeedback);
        }

        updatableLevel.Object.SetActive(true);
    }

    void ShowExperience(int level, long experience, int experienceForNextLevel, bool doFeedback)
    {
        // the number counts from the shown value to the new one. In a new level, it begins at 0
        var isNewLevel = shownLevel != level;
        shownLevel = level;
        if (isNewLevel)
            ShowAmount(0, maxAmount: experienceForNextLevel, doFeedback: false);

        ShowAmount(experience, maxAmount: experienceForNextLevel, doFeedback);
    }
}
