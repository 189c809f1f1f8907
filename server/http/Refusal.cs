namespace Vantor.Server;

/// <summary>Ends an operation that breaks a rule; nothing of it is kept. The client hears the code and the detail.</summary>
public sealed class Refusal(int status, int code, string detail) : Exception(detail)
{
    public int Status => status;
    public int Code => code;

    public static Refusal Forbidden(string detail) => new(StatusCodes.Status409Conflict, 40000, detail);

    /// <summary>For what no client of this server would send.</summary>
    public static Refusal Unreadable(string detail) => new(StatusCodes.Status400BadRequest, 40001, detail);

    public static Refusal UnknownCaller(string detail) => new(StatusCodes.Status401Unauthorized, 40100, detail);

    public static Refusal NotFound(string detail) => new(StatusCodes.Status404NotFound, 40400, detail);

    /// <summary>Refuses unless a rule is kept.</summary>
    public static void Unless(bool isKept, string detail)
    {
        if (!isKept)
            throw Forbidden(detail);
    }
}
