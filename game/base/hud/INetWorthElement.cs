namespace Vantor.UI;

/// <summary>Adds something to the net worth in the top bar. All implementations are found automatically.</summary>
public interface INetWorthElement
{
    void AddTo(SceneObject worth);
}
