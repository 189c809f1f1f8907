namespace Vantor.UI;

/// <summary>One price.</summary>
public class CostView : Component
{
    public Text priceText = null!;

    public void Fill(CostData cost) => priceText.Content = HelperConvertAndFormat.FormatNumber(cost.price);
}

/// <summary>Several prices side by side, each with the look of its currency.</summary>
public class CostsGridView : Component
{
    public SceneObject content = null!;

    /// <summary>A currency without a template is not shown.</summary>
    public Dictionary<CurrencyType, Template<CostView>> costsView = [];

    readonly ObjectPool<CostView> costsPool = new();

    public void Fill(IEnumerable<CostData> costs)
    {
        costsPool.DespawnAll();
        foreach (var cost in costs)
            if (costsView.TryGetValue(cost.currencySubType, out var template))
                costsPool.Spawn(template, content).Fill(cost);
    }
}
