namespace Vantor.UI;

/// <summary>Shows rewards side by side, each in its own cell, and can reveal them one after another.</summary>
public class RewardsGridView : Component
{
    const float RevealDelaySeconds = 1, SecondsBetweenRewards = 0.3f;

    /// <summary>The parent of the cells that are created from <see cref="cellTemplates"/>.</summary>
    public SceneObject content = null!;

    /// <summary>The templates of the cells, by currency. If there are none, the fixed cells in <see cref="rewardsCell"/> are used.</summary>
    public Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> cellTemplates = [];

    /// <summary>Fixed cells in the layout, each for one currency. Cells without a reward are hidden.</summary>
    public RewardValueCell[] rewardsCell = [];

    /// <summary>The sign between two rewards, or null for none.</summary>
    public PooledTemplate<Component>? plusPrefab;

    readonly ObjectPool<Component> plusPool = new();

    /// <summary>The cells that were created from <see cref="cellTemplates"/>.</summary>
    readonly ObjectPool<RewardValueCell> objectPool = new();

    /// <summary>The cells and plus signs that are still hidden, in the order in which they will be revealed.</summary>
    readonly List<SceneObject> hiddenCellsAndPlusSigns = [];

    /// <summary>The cells that show a reward now, both fixed and created ones, in the order of the rewards.</summary>
    public List<RewardValueCell> activeRewardValueCells { get; } = [];

    /// <summary>True if the rewards appear in the fixed cells, and false if cells are created from the templates.</summary>
    bool HasFixedCells => cellTemplates.Count == 0;

    public void FillRewards(RewardValueDataWithString reward) => FillRewards([reward]);

    public void FillRewards(RewardValueDataWithString[] rewards) =>
        ShowRewards(rewards, static reward => reward.GetRewardSubType(), static (cell, reward) => cell.CheckTypeAndSetValue(reward));

    public void FillRewards(RewardValueData[] rewards) =>
        ShowRewards(rewards, static reward => reward.rewardSubType, static (cell, reward) => cell.CheckTypeAndSetValue(reward));

    /// <summary>Replaces the shown rewards. Uses the fixed cells of this view, or creates a new cell for each reward.</summary>
    /// <param name="tryShow">Shows a reward in a cell. Returns false if the cell is for another currency, or if there is nothing to show.</param>
    void ShowRewards<T>(T[] rewards, Func<T, CurrencyType> getType, Func<RewardValueCell, T, bool> tryShow)
    {
        ResetRewards();

        foreach (var reward in rewards)
        {
            if (HasFixedCells)
                ShowInFixedCells(reward, tryShow);
            else if (cellTemplates.TryGetValue(getType(reward), out var template))
                ShowInNewCell(reward, template, tryShow);
        }

        SetPlusPrefab(); // puts a plus sign between each two cells
    }

    void ShowInFixedCells<T>(T reward, Func<RewardValueCell, T, bool> tryShow)
    {
        foreach (var cell in rewardsCell)
            if (tryShow(cell, reward))
                activeRewardValueCells.Add(cell);
    }

    void ShowInNewCell<T>(T reward, PooledTemplate<RewardValueCell> template, Func<RewardValueCell, T, bool> tryShow)
    {
        var cell = objectPool.Spawn(template, content);
        if (tryShow(cell, reward))
            activeRewardValueCells.Add(cell);
        else
            objectPool.Despawn(cell);
    }

    /// <summary>Adds the plus signs, and arranges them and the cells: the first cell, a plus sign, the second cell and so on.</summary>
    void SetPlusPrefab()
    {
        if (plusPrefab is null)
            return;

        var position = 0;
        foreach (var cell in activeRewardValueCells)
        {
            var isFirstCell = position == 0;
            if (!isFirstCell)
            {
                var plus = plusPool.Spawn(plusPrefab, content);
                plus.Object.SiblingIndex = position;
                position++;
            }

            cell.Object.SiblingIndex = position;
            position++;
        }
    }

    /// <summary>Lets the rewards that the player gets next fly from the cells that show them.</summary>
    public void LetRewardsFlyFromCells() => Send(new TriggerRewardStartCards(activeRewardValueCells));

    /// <summary>Removes all rewards, also those that haven't been revealed yet.</summary>
    public void ResetRewards()
    {
        StopAllRoutines(); // ends RevealRewards
        RestoreHiddenParts();
        objectPool.DespawnAll();
        plusPool.DespawnAll();
        foreach (var cell in rewardsCell)
            cell.ShowRewardView(false);
        activeRewardValueCells.Clear();
    }

    /// <summary>Gives the hidden cells and plus signs their normal size again, because they are reused later.</summary>
    void RestoreHiddenParts()
    {
        foreach (var part in hiddenCellsAndPlusSigns)
            part.Get<ScaleTransition>()?.SetState(true);
        hiddenCellsAndPlusSigns.Clear();
    }

    /// <summary>Hides the rewards, so that <see cref="AnimateRewards"/> can reveal them.</summary>
    public void DisableRewards()
    {
        var cells = activeRewardValueCells.Select(static cell => cell.Object);
        var plusSigns = plusPool.poolList.Select(static plus => plus.Object);
        var partsFromLeftToRight = cells.Concat(plusSigns).OrderBy(static part => part.SiblingIndex);
        hiddenCellsAndPlusSigns.Clear();
        hiddenCellsAndPlusSigns.AddRange(partsFromLeftToRight);

        foreach (var part in hiddenCellsAndPlusSigns)
        {
            // makes the part so small that it can grow when it is revealed
            part.Get<ScaleTransition>()?.SetState(false);
            part.SetActive(false);
        }
    }

    /// <summary>Reveals the hidden rewards one after another.</summary>
    public void AnimateRewards(float delaySeconds = RevealDelaySeconds) => StartRoutine(RevealRewards(delaySeconds));

    IEnumerator RevealRewards(float delaySeconds)
    {
        yield return new WaitSeconds(delaySeconds);
        while (hiddenCellsAndPlusSigns.Count > 0)
        {
            var next = hiddenCellsAndPlusSigns[0];
            hiddenCellsAndPlusSigns.RemoveAt(0);
            next.SetActive(true);
            next.Get<ScaleTransition>()?.Show();
            yield return new WaitSeconds(SecondsBetweenRewards);
        }
    }
}
