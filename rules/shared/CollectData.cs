namespace Vantor;

/// <summary>The income of a building. It earns the amount every timeMin minutes, until timeCapMin is reached.</summary>
public class CollectData
{
    public float amount;
    public CurrencyType collectType;
    public float timeMin;

    /// <summary>The number of minutes after which the building earns no more until the player collects the income.</summary>
    public float timeCapMin;
}
