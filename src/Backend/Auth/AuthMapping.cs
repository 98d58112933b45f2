/*
 * Converts sessions, users and restore inquiries between the client's types and protobuf messages.
 * The installation ID changes place on the way: the session message holds it at the top level, the
 * client holds it in User.
 */
using Google.Protobuf.WellKnownTypes;
using InquiryMessage = Skyloom.Protocol.Functional.Account.V1.RestoreInquiry;
using SessionMessage = Skyloom.Protocol.Functional.Auth.V1.Session;

namespace Skyloom.Joybay.Auth;

internal static class AuthMapping
{
    /// <summary>
    /// The message must contain User and its CreatedAt, since absent protobuf message fields are
    /// null. ToDateTime gives a UTC time.
    /// </summary>
    public static User ToUser(this SessionMessage session) =>
        new(
            session.InstallationUid,
            session.User.UserUid,
            session.User.IsDeveloper,
            session.User.IsNewlyCreated,
            session.User.CreatedAt.ToDateTime()
        );

    /// <summary>
    /// ToTimestamp throws for a DateTime whose Kind isn't Utc, so times of that type must be in
    /// UTC.
    /// </summary>
    public static SessionMessage ToProto(this Session session) =>
        new()
        {
            SessionUid = session.SessionUid,
            AccessToken = session.AccessToken,
            RefreshToken = session.RefreshToken,
            ExpiredAt = session.ExpiredAt.ToTimestamp(),
            InstallationUid = session.User.InstallationId,
            User = new()
            {
                UserUid = session.User.UserUid,
                IsDeveloper = session.User.IsDeveloper,
                IsNewlyCreated = session.User.IsNewlyCreated,
                CreatedAt = session.User.CreatedAt.ToTimestamp(),
            },
        };

    public static InquiryMessage ToProto(this RestoreInquiry inquiry) =>
        new() { InstallationUid = inquiry.InstallationUid, UserUid = inquiry.UserUid };
}
