namespace Vantor;

/// <summary>Type of the data that all cells of <see cref="CarScrollObjects"/> share.</summary>
public class ContextCarsScroll : ContextBase;
