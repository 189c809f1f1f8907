namespace Vantor.Utils;

/// <summary>A wait for an event whose class is known by name only.</summary>
public interface IEventWait : IWait
{
    /// <summary>Stops listening.</summary>
    void Cancel();
}
