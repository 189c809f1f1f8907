using Vantor.BigTasks;

namespace Vantor;

/// <summary>Adds a page to the notice board. It shows the Big 5 items, and for each item the tasks that unlock its auction.</summary>
public sealed class Big5CollectionPageDefinition : HubTasksPageDefinition
{
    public override int TabOrderFromLeft => 0;

    public override HubTasksTab Tab => HubTasksTab.BIG_TASKS;

    public override string TabPageName => "IN_BIG_TASKS";

    public override string TabTitleTextKey => "tab_big_tasks";

    public override int RequiredLevel => GameData.MapPinSettings.GetBig5UnlockLevel();

    public override bool IsUnlocked() => GameData.Player.playerAuctionsBigTasks.IsBigTasksUnlocked();

    public override int CountCollectableRewards() =>
        GameData.Player.playerAuctionsBigTasks.info.Sum(static set => set.bigTasks.Count(static task => task.CanCollect()));

    public override bool HasNewGoals()
    {
        var hasNewTasks = GameData.Player.playerAuctionsBigTasks.info.Exists(static set => Array.Exists(set.bigTasks, static task => task.IsNew()));
        return hasNewTasks || Big5CollectionOneTimeHints.HasUnseenAuctions;
    }

    public override UIPage BuildPage(SceneObject parent) => BigTasksPage.Build(parent);
}
