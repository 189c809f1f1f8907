namespace Vantor;

/// <summary>The places of the city's own page where features put their ways in.</summary>
public enum CityEdge
{
    /// <summary>Small buttons, one below the other.</summary>
    Left,
    Right,

    /// <summary>The corner of the thumb: the way that most players want next.</summary>
    Corner,

    /// <summary>The lower left corner, for what is there only for a while.</summary>
    Offers,

    /// <summary>Beside the offers: who sits in that corner for days.</summary>
    Guests,
}
