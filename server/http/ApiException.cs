using System.Diagnostics.CodeAnalysis;

namespace Vantor.Server;

/// <summary>Refuses a request that breaks a rule. None of the request's changes are saved, and the client receives the code and the detail.</summary>
public sealed class ApiException(int httpStatus, int errorCode, string detail) : Exception(detail)
{
    /// <summary>The error code for a request that the server can't read.</summary>
    public const int MalformedRequestCode = 40001;

    public int HttpStatus => httpStatus;
    public int ErrorCode => errorCode;

    /// <summary>Creates the exception for a request that the rules of the game don't allow now.</summary>
    public static ApiException Conflict(string detail) => new(StatusCodes.Status409Conflict, 40000, detail);

    /// <summary>Creates the exception for a malformed request, which the game's own client never sends.</summary>
    public static ApiException BadRequest(string detail) => new(StatusCodes.Status400BadRequest, MalformedRequestCode, detail);

    public static ApiException Unauthorized(string detail) => new(StatusCodes.Status401Unauthorized, 40100, detail);

    public static ApiException NotFound(string detail) => new(StatusCodes.Status404NotFound, 40400, detail);

    /// <summary>Refuses the request with a <see cref="Conflict"/> unless the condition is true.</summary>
    public static void ThrowUnless([DoesNotReturnIf(false)] bool condition, string detail)
    {
        if (!condition)
            throw Conflict(detail);
    }
}
