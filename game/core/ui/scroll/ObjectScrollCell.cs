namespace Vantor.UI;

/// <summary>Empty base class for data that the cells of a carousel share.</summary>
public class ContextBase;

/// <summary>A reusable cell of a carousel. It shows one item at a time.</summary>
public abstract class ObjectScrollCell<TItem, TCell, TContext> : Component where TContext : class
{
    public TContext? Context { get; set; }

    public virtual void Intialize(TContext? context) => Context = context;

    /// <summary>Shows an item. The task completes when it is visible.</summary>
    public abstract Task FillCell(TItem item);
}
