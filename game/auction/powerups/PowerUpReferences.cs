namespace Vantor.UI;

/// <summary>What a help in an auction is shown with.</summary>
public class PowerUpReferences : Component
{
    public UIPage powerUpPage = null!;

    /// <summary>Runs out while it waits to be used; the quiz has none.</summary>
    public Image timerRing = null!;

    /// <summary>For a price in coins or gems.</summary>
    public CostButtonUI? costButton;

    /// <summary>For helps that the player holds a number of.</summary>
    public ButtonUI? countButton;
    public AdButton? adButton;

    /// <summary>Whichever of the three there is.</summary>
    public SceneObject? Button => (countButton as Component ?? costButton as Component ?? adButton)?.Object;

    public Text? descriptionText;

    /// <summary>The name of its picture.</summary>
    public string icon = "";
    public PowerUpUnlockByLevel? unlockByLevel;
    public Text? amountText;
    public string amountFormat = "{0}";

    /// <summary>Shown when he holds none.</summary>
    public SceneObject? plusIcon;
    public SceneObject? tagNew, glow;
}
