namespace Vantor;

/// <summary>The data that all cells of <see cref="CarScrollObjects"/> share. They need none.</summary>
public class ContextCarsScroll : ContextBase;
