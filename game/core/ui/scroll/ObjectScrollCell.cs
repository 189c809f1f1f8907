namespace Vantor.UI;

/// <summary>Empty base of what the cells of one carousel or list share.</summary>
public class ContextBase;

/// <summary>Shows one item of a carousel, then another one.</summary>
public abstract class ObjectScrollCell<TItem, TCell, TContext> : Component where TContext : class
{
    public TContext? Context { get; set; }

    public virtual void Intialize(TContext? context) => Context = context;

    /// <summary>Ends when the cell shows the item.</summary>
    public abstract Task FillCell(TItem item);
}
