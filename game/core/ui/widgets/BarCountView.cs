namespace Vantor;

/// <summary>A bar of separate parts, of which as many are lit as the value says.</summary>
public class BarCountView : Component
{
    public SceneObject[] barObjects = [];

    public void Fill(int amount)
    {
        for (var index = 0; index < barObjects.Length; index++)
            barObjects[index].SetActive(index < amount);
    }

    public void Clear() => Fill(0);
}
