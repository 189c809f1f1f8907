namespace Vantor;

/// <summary>A bar of separate parts. The value is the number of parts that are lit.</summary>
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
