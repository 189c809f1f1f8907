namespace Vantor;

/// <summary>The areas of the city's page where features can add their buttons.</summary>
public enum CityPageArea
{
    /// <summary>The left edge of the screen, with small buttons below each other.</summary>
    LeftEdge,
    RightEdge,

    /// <summary>The lower right corner, for the buttons that players need most often.</summary>
    LowerRightCorner,

    /// <summary>The area beside <see cref="LongTermOffers"/>, for offers that end soon.</summary>
    ShortTermOffers,

    /// <summary>The lower left corner, for buttons of offers that last several days or longer.</summary>
    LongTermOffers,
}
