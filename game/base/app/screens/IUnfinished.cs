namespace Vantor.UI;

/// <summary>Something that the player has begun and would leave if he quit the game now. Each feature's are found by themselves.</summary>
public interface IUnfinished
{
    /// <summary>What would become of it; none while nothing is under way.</summary>
    LocalizedText? Outcome { get; }
}
