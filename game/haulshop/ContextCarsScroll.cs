namespace Vantor;

public class ContextCarsScroll : ContextBase;
