namespace Vantor.UI;

/// <summary>Shows one price.</summary>
public class CostView : Component
{
    public Text priceText = null!;

    public void Fill(CostData cost) => priceText.Content = HelperConvertAndFormat.FormatNumber(cost.price);
}

/// <summary>Shows several prices side by side, each in the style of its currency.</summary>
public class CostsGridView : Component
{
    public SceneObject content = null!;

    /// <summary>The template for each currency. A currency without a template isn't shown.</summary>
    public Dictionary<CurrencyType, PooledTemplate<CostView>> costsView = [];

    readonly ObjectPool<CostView> costsPool = new();

    /// <summary>Replaces the shown prices.</summary>
    public void Fill(IEnumerable<CostData> costs)
    {
        costsPool.DespawnAll();
        foreach (var cost in costs)
            if (costsView.TryGetValue(cost.currencySubType, out var template))
                costsPool.Spawn(template, content).Fill(cost);
    }
}
