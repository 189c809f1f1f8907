namespace Vantor.UI;

/// <summary>What a feature adds to the net worth in the top bar. Each is found by itself.</summary>
public interface IOnWorth
{
    void AddTo(SceneObject worth);
}
