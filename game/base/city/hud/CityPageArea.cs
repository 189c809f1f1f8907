namespace Vantor;

/// <summary>The areas along the edges of the city's page where features add their buttons.</summary>
public enum CityPageArea
{
    /// <summary>Small buttons, one below the other.</summary>
    Left,
    Right,

    /// <summary>The lower right corner, for the buttons that players need most.</summary>
    Corner,

    /// <summary>The lower left corner, for temporary offers.</summary>
    Offers,

    /// <summary>Beside <see cref="Offers"/>, for buttons that stay for several days.</summary>
    LastingOffers,
}
