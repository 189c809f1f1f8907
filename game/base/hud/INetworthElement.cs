namespace Vantor.UI;

/// <summary>Adds an element to the net worth panel in the top bar. All classes that implement this interface are found automatically.</summary>
public interface INetworthElement
{
    /// <summary>Called once for each top bar that is created.</summary>
    void AddToPanel(SceneObject netWorthPanel);
}
