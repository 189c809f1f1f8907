namespace Vantor.UI;

/// <summary>Adds an element to the panel in the top bar that shows the player's net worth. All implementations are found automatically.</summary>
public interface INetWorthElement
{
    void AddToPanel(SceneObject netWorthPanel);
}
