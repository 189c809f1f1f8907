namespace Vantor.UI;

/// <summary>The parts of the interface that show a power-up.</summary>
public class PowerUpReferences : Component
{
    public UIPage powerUpPage = null!;

    /// <summary>The ring that shows how much time is left to use the power-up. The power-ups of the price quiz have no ring.</summary>
    public Image timerRing = null!;

    /// <summary>The button for a price in coins or gems.</summary>
    public CostButtonUI? costButton;

    /// <summary>The button that uses one power-up from the player's stock.</summary>
    public ButtonUI? useFromStockButton;
    public AdButton? adButton;

    /// <summary>The button that pays for this power-up: from the stock, with money or with an ad.</summary>
    public SceneObject? BuyButtonObject => (useFromStockButton as Component ?? costButton as Component ?? adButton)?.Object;

    public Text? descriptionText;

    /// <summary>The name of the power-up's icon.</summary>
    public string icon = "";
    public PowerUpUnlockByLevel? unlockByLevel;
    public Text? amountText;
    public string amountFormat = "{0}";

    /// <summary>Shown if the player's stock of this power-up is empty.</summary>
    public SceneObject? plusIcon;
    public SceneObject? tagNew, glow;
}
