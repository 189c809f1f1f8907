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

    public virtual string GetTaskDescription() => FormatText("", taskSaveData.goal);

    public virtual bool HasGoTo() => true;

    public abstract void GoTo(int playerLevel);

    /// <summary>Returns the task's subject, for example a material. Throws if it is unknown, because the task can't be shown then.</summary>
    protected T ParseSubject<T>() where T : struct, Enum => Enum.Parse<T>(taskSaveData.extra);

    /// <summary>Returns the text for this type of task with its arguments filled in.</summary>
    /// <param name="variant">The end of the text's key if the type has several texts, or empty.</param>
    protected string FormatText(string variant, params ReadOnlySpan<object?> arguments) =>
        TextFormat.FillPlaceholders(StringTables.Get(TextTables.Tasks,
            taskConfigData.GetTaskLocalizationId() + (variant.Length > 0 ? "_" + variant.ToLowerInvariant() : "")), arguments);

    protected string GetRarityDescription(TaskRarityType taskRarityType) => FormatText(taskRarityType.ToString(), taskSaveData.goal);

    protected string GetAuctionDifficultDescription(InvestmentType investmentType) =>
        FormatText(investmentType == InvestmentType.NONE ? "" : investmentType.ToString(), taskSaveData.goal);

    protected string GetCategoryDescription(string category) => FormatText("", taskSaveData.goal, HelperCore.GetLocalizedCategory(category));

    protected string GetItemStateDescription((ItemState State, AppraisalStatus Status) item) =>
        FormatText("", taskSaveData.goal,
            item.Status == AppraisalStatus.NONE ? HelperCore.GetLocalizedState(item.State) : HelperCore.GetLocalizedAppraisalStatus(item.Status));

    /// <summary>Returns the task's description, in which an icon replaces the name of a currency or material.</summary>
    protected string GetCurrencyDescription(CurrencyType currencyType) =>
        FormatText("", taskSaveData.goal, $" {HelperConvertAndFormat.GetTextIcon(currencyType)} ");

    public static List<Rarity> GetRarityByType(TaskRarityType taskRarityType) => taskRarityType switch
    {
        TaskRarityType.LOW => [Rarity.COMMON, Rarity.UNCOMMON],
        TaskRarityType.HIGH => [Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY],
        _ => [],
    };

    /// <summary>Parses a text that contains either the state of an item or its appraisal status.</summary>
    public static (ItemState State, AppraisalStatus Status) ParseItemState(string value) =>
        Enum.TryParse<ItemState>(value, out var state) ? (state, AppraisalStatus.NONE)
        : Enum.TryParse<AppraisalStatus>(value, out var status) ? (ItemState.NORMAL, status)
        : (ItemState.NORMAL, AppraisalStatus.UNAPPRAISED);
}
