namespace Vantor;

/// <summary>Describes a task of the season, and takes the player to the place where it is done.</summary>
public abstract class TaskBase
{
    /// <summary>The task's record from the server. This class doesn't change it.</summary>
    public TaskSaveData taskSaveData { get; private set; } = null!;
    public TaskConfigData taskConfigData { get; private set; } = null!;

    public TaskBase SetTask(TaskSaveData task, TaskConfigData config)
    {
        taskSaveData = task;
        taskConfigData = config;
        return this;
    }

    /// <summary>Returns the text that tells the player what to do. An override is needed if the text has more arguments than the goal's number.</summary>
    public virtual string GetTaskDescription() => FormatText(variant: "", taskSaveData.goal);

    /// <summary>Returns whether the task has a button that leads to the place where it is done. Called when the task is shown.</summary>
    public virtual bool HasGoTo() => true;

    /// <summary>Takes the player to the place where the task is done. Called after the player has tapped the task's button.</summary>
    public abstract void GoTo(int playerLevel);

    /// <summary>Returns the task's subject, for example a material. Throws if it is unknown, because the task can't be shown then.</summary>
    protected T ParseSubject<T>() where T : struct, Enum => Enum.Parse<T>(taskSaveData.extra);

    /// <summary>Returns the text for this type of task with its arguments filled in.</summary>
    /// <param name="variant">The end of the text's key if the type has several texts, or empty.</param>
    protected string FormatText(string variant, params ReadOnlySpan<object?> arguments)
    {
        var key = taskConfigData.GetTaskLocalizationId();
        if (variant.Length > 0)
            key += "_" + variant.ToLowerInvariant();
        return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Tasks, key), arguments);
    }

    protected string GetRarityDescription(TaskRarityType taskRarityType) => FormatText(taskRarityType.ToString(), taskSaveData.goal);

    /// <param name="investmentType">The difficulty of the auctions that count. NONE if all auctions count.</param>
    protected string GetAuctionDifficultDescription(InvestmentType investmentType)
    {
        var variant = investmentType == InvestmentType.NONE ? "" : investmentType.ToString();
        return FormatText(variant, taskSaveData.goal);
    }

    protected string GetCategoryDescription(string category) => FormatText(variant: "", taskSaveData.goal, HelperCore.GetLocalizedCategory(category));

    /// <param name="item">The condition of the items that count, as <see cref="ParseItemState"/> returns it.</param>
    protected string GetItemStateDescription((ItemState State, AppraisalStatus Status) item)
    {
        var stateName = item.Status == AppraisalStatus.NONE ? HelperCore.GetLocalizedState(item.State) : HelperCore.GetLocalizedAppraisalStatus(item.Status);
        return FormatText(variant: "", taskSaveData.goal, stateName);
    }

    /// <summary>Returns the task's description, in which an icon replaces the name of a currency or material.</summary>
    protected string GetCurrencyDescription(CurrencyType currencyType) =>
        FormatText(variant: "", taskSaveData.goal, $" {HelperConvertAndFormat.GetTextIcon(currencyType)} ");

    /// <summary>Returns the rarities of the items that count for a task.</summary>
    public static List<Rarity> GetRarityByType(TaskRarityType taskRarityType) => taskRarityType switch
    {
        TaskRarityType.LOW => [Rarity.COMMON, Rarity.UNCOMMON],
        TaskRarityType.HIGH => [Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY],
        _ => [],
    };

    /// <summary>Parses a text that contains either the state of an item or its appraisal status. The status is NONE if the text contains a state.</summary>
    public static (ItemState State, AppraisalStatus Status) ParseItemState(string value)
    {
        if (Enum.TryParse<ItemState>(value, out var state))
            return (state, AppraisalStatus.NONE);

        var isStatus = Enum.TryParse<AppraisalStatus>(value, out var status);
        return (ItemState.NORMAL, isStatus ? status : AppraisalStatus.UNAPPRAISED);
    }
}
